#include "poker/data/money/MoneyData.h"

#include "poker/data/money/UserMoneyData.h"

namespace poker {

void MoneyData::setCurrency(int32_t currency) {
  if (currency == currency_) return;
  currency_ = currency;
  dispatch(rt::Event::CHANGE);
}

void MoneyData::setValue(double value) {
  if (value == value_) return;
  value_ = value;
  dispatch(rt::Event::CHANGE);
}

rt::Ref<MoneyData> MoneyData::clone() const { return clone(value_); }

rt::Ref<MoneyData> MoneyData::clone(double value) const {
  auto copy = rt::make<MoneyData>();
  copy->currency_ = currency_;
  copy->value_ = value;
  return copy;
}

void MoneyData::concat(const MoneyData& other) {
  if (other.currency_ == currency_) setValue(value_ + other.value_);
}

bool MoneyData::check(const UserMoneyData& balance, Balance part) const {
  return balance.getValue(currency_, part) >= value_;
}

void MoneyData::deserialize(const In& in) {
  UniverseAssetData::deserialize(in);
  rt::Value currency = in.value().at(0);
  rt::Value amount = in.value().at(1);
  if (const rt::Map* pair = in.value().map(); pair && pair->size() > 0) {
    currency = (*pair->begin()).key;
    amount = (*pair->begin()).value;
  }
  int32_t number = MoneyType::toNumber(currency);
  double value = In(amount).as<double>().value_or(0);
  if (number == currency_ && value == value_) return;
  currency_ = number;
  value_ = value;
  dispatch(rt::Event::CHANGE);
}

}  // namespace poker
