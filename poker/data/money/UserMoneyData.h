#pragma once

#include <array>
#include <limits>

#include "poker/data/money/MoneyType.h"
#include "poker/data/user/UserAssetData.h"

namespace poker {

class MoneyData;

// What a user has of each currency, as the servers tell it, and what of that is tied up at a table, which only the
// client knows. It dispatches a `UserMoneyDataEvent` for each change.
class UserMoneyData : public UserAssetData {
  RT_CLASS(UserMoneyData, UserAssetData)
 public:
  static void describe(rt::Members<UserMoneyData>& m);

  double coins() const { return getValue(MoneyType::COINS); }
  double respects() const { return getValue(MoneyType::RESPECTS); }
  double chips() const { return getValue(MoneyType::CHIPS); }
  double weeklyChips() const { return getValue(MoneyType::WEEKLY_CHIPS); }
  void setCoins(double value) { setValue(MoneyType::COINS, value); }
  void setRespects(double value) { setValue(MoneyType::RESPECTS, value); }
  void setChips(double value) { setValue(MoneyType::CHIPS, value); }
  void setWeeklyChips(double value) { setValue(MoneyType::WEEKLY_CHIPS, value); }

  // What is available may be negative. The reason is one of the money history.
  double getValue(int32_t currency, Balance part = Balance::Whole) const;
  void setValue(int32_t currency, double value, int32_t reason = 0);
  double getReserve(int32_t currency) const;
  void setReserve(int32_t currency, double value);
  // His bets in a hand, where they don't belong to the reserve. They are tied up until the balance after it is told.
  void setBets(int32_t currency, double value);

  bool validate(const MoneyData& amount, Balance part = Balance::Whole) const;  // whether there is as much

 protected:
  void deserialize(const In& in) override;

 private:
  // By currency number; not a number where nothing was set yet.
  using Amounts = std::array<double, 5>;
  static constexpr double UNSET = std::numeric_limits<double>::quiet_NaN();

  void tieUp(Amounts& amounts, int32_t currency, double value);

  Amounts balance_{UNSET, UNSET, UNSET, UNSET, UNSET};
  Amounts reserve_{UNSET, UNSET, UNSET, UNSET, UNSET};
  Amounts bets_{};
};

}  // namespace poker
