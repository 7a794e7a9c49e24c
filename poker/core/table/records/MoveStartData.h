#pragma once

#include "poker/core/table/records/ModelRelatedData.h"
#include "poker/data/move/Move.h"
#include "poker/data/move/RaisePresetData.h"

namespace poker {

// Somebody's turn, and what the own player's menu shows meanwhile.
class MoveStartData : public PlayerRelatedData {
  RT_CLASS(MoveStartData, PlayerRelatedData)
 public:
  using PlayerRelatedData::PlayerRelatedData;
  void setData(const rt::Value& data) override;

  // ---- The offer. Each change counts the menu anew.

  const Move::Names& allowed() const { return allowed_; }
  bool allows(std::string_view move) const { return allowed_.contains(move); }
  double callValue() const { return callValue_; }    // chips to add for a call
  double raiseValue() const { return raiseValue_; }  // the least raise on top of that
  void setAllowed(const Move::Names& moves) { change(allowed_, moves); }
  void setCallValue(double value) { change(callValue_, value); }
  void setRaiseValue(double value) { change(raiseValue_, value); }

  // ---- The own player's menu

  enum Menu : int32_t {
    NO_MENU = -1,
    ACTIVE_MENU = 0,  // it is his turn
    PASSIVE_MENU = 1  // he can choose ahead
  };
  int32_t type() const { return type_; }
  void setType(int32_t menu) { change(type_, menu); }
  bool hasMenuInfo() const { return type_ != NO_MENU; }

  // Not a number where the menu has none. A raise is the player's whole bet of the round.
  double menuCallValue() const { return menuCallValue_; }
  double raiseMin() const { return raiseMin_; }
  double raiseMax() const { return raiseMax_; }
  double raiseStep() const;
  bool bet() const { return bet_; }  // a raise would be the first bet of the round
  const std::vector<RaisePresetData>& presets() const { return presets_; }

  // ---- Once the move has begun

  double time = 0;        // seconds for it
  bool autoMove = false;  // what was chosen ahead has been sent

 private:
  template <class T>
  void change(T& field, const T& value) {
    if (field == value) return;
    field = value;
    countMenu();
  }
  void countMenu();
  void countRaise(const GameClientData& me);
  void makePresets();

  static constexpr double UNKNOWN = std::numeric_limits<double>::quiet_NaN();

  Move::Names allowed_;
  double callValue_ = 0;
  double raiseValue_ = 0;
  int32_t type_ = NO_MENU;
  double menuCallValue_ = UNKNOWN;
  double raiseMin_ = UNKNOWN;
  double raiseMax_ = UNKNOWN;
  bool bet_ = false;
  std::vector<RaisePresetData> presets_;
};

}  // namespace poker
