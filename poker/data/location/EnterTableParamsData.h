#pragma once

#include <limits>
#include <optional>
#include <vector>

#include "poker/data/config/WeekConfigurationData.h"
#include "poker/data/location/IEnterTableParams.h"

namespace poker {

// How the player wants to sit down or watch: at a certain table, or, without a table id, at any that fits. What isn't
// set isn't sent.
class EnterTableParamsData : public IEnterTableParams {
  RT_CLASS(EnterTableParamsData, IEnterTableParams)
 public:
  explicit EnterTableParamsData(std::string table = {}, int32_t seat = 0) : tableID(std::move(table)), place(seat) {}

  const char* commandName() const override;
  bool auto_() const { return tableID.empty(); }  // the server chooses the table
  // Without what belongs to one entry alone: the seat that he insists on, its reservation, the buy-in, and what to
  // avoid.
  rt::Ref<EnterTableParamsData> clone() const;

  // ---- For both

  bool watcher() const { return watcher_; }  // he watches, or
  bool player() const { return player_; }    // insists on a seat; the one ends the other
  void setWatcher(bool watcher);
  void setPlayer(bool player);
  rt::Ref<RoomPlayPriceVariant> priceVariant;  // of the weekly tournament, to be bought first
  std::string password;
  double enterChips = UNSET;  // to bring along; 0 counts
  bool needFillup = false;    // the game opens with the buy-in; never sent

  // ---- A certain table

  std::string tableID;
  int32_t place = 0;     // from 1; 0 leaves it to the server
  bool reserve = false;  // hold the seat

  // ---- Any table

  double blind = UNSET;
  double buyin = UNSET;
  double minBuyin = UNSET;
  int32_t maxPlayers = 0;  // seats; 0 takes any
  bool ingoreEmpty = false;
  bool common = false;
  bool fast = false;
  bool flip = false;
  bool vip = false;
  int32_t tableType = 0;                             // bits of `TablePrototypeType`, where none of these four is set
  std::optional<std::vector<std::string>> unwanted;  // ids of tables

 protected:
  void serialize(const Out& out) const override;

 private:
  static constexpr double UNSET = std::numeric_limits<double>::quiet_NaN();

  bool watcher_ = false;
  bool player_ = false;
};

}  // namespace poker
