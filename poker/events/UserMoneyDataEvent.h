#pragma once

#include <map>
#include <vector>

#include "core/event/DataEvent.h"

namespace poker {

// A user's balance, or what of it is tied up at a table, has changed. The target is his `UserMoneyData`.
class UserMoneyDataEvent : public core::DataEvent {
  RT_CLASS(UserMoneyDataEvent, core::DataEvent)
 public:
  static constexpr const char* MONEY_CHANGE = "moneyChange";
  static constexpr const char* RESERVE_CHANGE = "reserveChange";

  using Amounts = std::map<int32_t, double>;  // by currency

  explicit UserMoneyDataEvent(std::string_view type = {}, Amounts previous = {}, int32_t reasonOfChange = 0)
      : DataEvent(type), reason(reasonOfChange), previous_(std::move(previous)) {}

  const int32_t reason;  // of the money history; 0 where none is known

  std::vector<int32_t> types() const;                                // the currencies that changed
  bool checkTypes(std::initializer_list<int32_t> currencies) const;  // whether all of them did

  // The balance, or for "reserveChange" what was available of it. Not a number where nothing was known.
  double getPreviouseValue(int32_t currency) const;
  double getDelta(int32_t currency) const;  // from then to now, 0 where nothing was known

 private:
  Amounts previous_;
};

}  // namespace poker
