#include "poker/events/UserMoneyDataEvent.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "poker/data/money/UserMoneyData.h"

namespace poker {

std::vector<int32_t> UserMoneyDataEvent::types() const {
  std::vector<int32_t> currencies;
  for (const auto& [currency, amount] : previous_) currencies.push_back(currency);
  return currencies;
}

bool UserMoneyDataEvent::checkTypes(std::initializer_list<int32_t> currencies) const {
  return std::all_of(currencies.begin(), currencies.end(), [this](int32_t one) { return previous_.contains(one); });
}

double UserMoneyDataEvent::getPreviouseValue(int32_t currency) const {
  auto known = previous_.find(currency);
  return known == previous_.end() ? std::numeric_limits<double>::quiet_NaN() : known->second;
}

double UserMoneyDataEvent::getDelta(int32_t currency) const {
  double previous = getPreviouseValue(currency);
  const auto* money = dynamic_cast<const UserMoneyData*>(target());
  if (!money || std::isnan(previous)) return 0;
  return money->getValue(currency, type() == RESERVE_CHANGE ? Balance::Available : Balance::Whole) - previous;
}

}  // namespace poker
