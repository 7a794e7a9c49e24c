#include "core/l10n/PDateInt.h"

#include <algorithm>
#include <stdexcept>

using rt::Value;

namespace core {

namespace {

const Value& end(const Value& first, const Value& second, size_t index) {
  if (first.toBool() && second.toBool()) return index == 0 ? first : second;
  if (!first.list()) throw std::invalid_argument("PDateInt: Unsupported proto: " + first.toText());
  return first.at(index);
}

}  // namespace

PDateInt::PDateInt(const Value& first, const Value& second)
    : PDateInt(PDate(end(first, second, 0)), PDate(end(first, second, 1))) {}

int64_t PDateInt::clockSeconds() const {
  return (till.hour() - from.hour()) * 3600 + (till.min() - from.min()) * 60 + (till.sec() - from.sec());
}

double PDateInt::day() const {
  return PDate::christDays(till.year()) + till.yday() - PDate::christDays(from.year()) - from.yday() +
         static_cast<double>(clockSeconds()) / 86400;
}

double PDateInt::month() const {
  return 12 * (till.year() - from.year()) + till.month() - from.month() +
         (till.day() - from.day() + static_cast<double>(clockSeconds()) / 86400) / std::max(1, from.daysInMonth());
}

}  // namespace core
