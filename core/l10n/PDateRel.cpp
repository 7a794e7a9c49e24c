#include "core/l10n/PDateRel.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <optional>
#include <utility>

#include "core/l10n/L10N.h"
#include "core/l10n/PDate.h"
#include "core/utils/BaseUtils.h"
#include "core/utils/zelto/StringUtils.h"
#include "runtime/Number.h"

using namespace rt;

namespace core {

namespace {

constexpr int64_t MONTH = 2629744;

constexpr std::pair<char, int64_t PDateRel::*> UNITS[] = {{'Y', &PDateRel::year}, {'M', &PDateRel::month},
                                                          {'D', &PDateRel::day},  {'h', &PDateRel::hour},
                                                          {'m', &PDateRel::min},  {'s', &PDateRel::sec}};
constexpr const char* UNIT_KEYS[] = {textKey("time.short.year"),   textKey("time.short.month"),
                                     textKey("time.short.day"),    textKey("time.short.hour"),
                                     textKey("time.short.minute"), textKey("time.short.second")};

std::optional<std::array<std::string, 6>> unitWords;

std::string inUnits(int64_t value, size_t unit) {
  if (!unitWords) {
    unitWords.emplace();
    for (size_t i = 0; i < unitWords->size(); ++i) (*unitWords)[i] = " " + L10N::make("vorn-client", UNIT_KEYS[i]);
  }
  return std::to_string(value) + (*unitWords)[unit];
}

int64_t whole(double number) { return std::fabs(number) < 9e15 ? static_cast<int64_t>(number) : 0; }

}  // namespace

PDateRel::PDateRel(double seconds) : sec(whole(seconds)) {}

PDateRel::PDateRel(const Value& value) {
  if (const std::string* text = value.text()) {
    if (zelto::StringUtils::looksLikeNumber(*text)) {
      sec = whole(textNumber(*text));
    } else {
      setFromString(*text);
    }
  } else if (value.list()) {
    setFromArray(value);
  } else if (value.map()) {
    for (auto [name, field] : {std::pair{"year", &PDateRel::year},
                               {"month", &PDateRel::month},
                               {"day", &PDateRel::day},
                               {"hour", &PDateRel::hour},
                               {"min", &PDateRel::min},
                               {"sec", &PDateRel::sec}}) {
      this->*field = whole(value[name].toNumber());
    }
  } else {
    sec = whole(value.toNumber());
  }
}

PDateRel::PDateRel(const PDate& first, const PDate& second) { setFromDates(first, second); }

void PDateRel::setFromString(std::string_view text) {
  clear();
  for (size_t from = 0; from < text.size();) {
    size_t start = std::min(text.find_first_not_of(" \t\n\f\r", from), text.size());
    size_t end = std::min(text.find_first_of(" \t\n\f\r", start), text.size());
    for (auto [letter, field] : UNITS) {
      if (end > start && text[end - 1] == letter) this->*field = whole(textNumber(text.substr(start, end - 1 - start)));
    }
    from = end;
  }
}

void PDateRel::setFromArray(const Value& list) {
  for (size_t i = 0; i < std::size(UNITS); ++i) this->*UNITS[i].second = whole(list.at(i).toNumber());
}

void PDateRel::setFromDates(const PDate& first, const PDate& second) {
  if (first.epoch() > second.epoch()) {
    setFromDates(second, first);
    negativeME();
    return;
  }
  auto borrow = [](int64_t& field, int64_t range, int64_t& larger) {
    if (field >= 0) return;
    field += range;
    --larger;
  };
  sec = second.sec() - first.sec();
  min = second.min() - first.min();
  hour = second.hour() - first.hour();
  day = second.day() - first.day();
  month = second.month() - first.month();
  year = second.year() - first.year();
  borrow(sec, 60, min);
  borrow(min, 60, hour);
  borrow(hour, 24, day);
  int lender = second.month() - 1;
  borrow(day, lender ? PDate::daysInMonth(second.year(), lender) : 31, month);
  borrow(month, 12, year);
}

int64_t PDateRel::toSec() const { return sec + 60 * min + 3600 * hour + 86400 * day + MONTH * (month + 12 * year); }
double PDateRel::toMonth() const { return static_cast<double>(toSec()) / MONTH; }

PDateRel& PDateRel::addME(const PDateRel& other) {
  for (auto [letter, field] : UNITS) this->*field += other.*field;
  return *this;
}

PDateRel& PDateRel::negativeME() {
  for (auto [letter, field] : UNITS) this->*field = -(this->*field);
  return *this;
}

void PDateRel::normalizeHMS() {
  auto carry = [](int64_t& field, int64_t range, int64_t& larger) {
    if (field < range) return;
    larger += field / range;
    field %= range;
  };
  carry(sec, 60, min);
  carry(min, 60, hour);
  carry(hour, 24, day);
}

std::string PDateRel::toString() const {
  std::string text;
  for (auto [letter, field] : UNITS) {
    if (this->*field) text += (text.empty() ? "" : " ") + std::to_string(this->*field) + letter;
  }
  return text;
}

std::string PDateRel::formatInterval(PDateRel interval) {
  interval.normalizeHMS();
  size_t first = 0;
  while (first < 5 && interval.*UNITS[first].second == 0) ++first;
  std::string text = inUnits(interval.*UNITS[first].second, first);
  if (first < 5) {
    if (int64_t next = interval.*UNITS[first + 1].second) text += " " + inUnits(next, first + 1);
  }
  return text;
}

std::string PDateRel::formatIntervalNumeric(PDateRel interval) {
  interval.normalizeHMS();
  if (interval.hour == 0) return BaseUtils::sprintf("%d:%02d", interval.min, interval.sec);
  return BaseUtils::sprintf("%d:%02d:%02d", interval.hour, interval.min, interval.sec);
}

void PDateRel::forgetUnits() { unitWords.reset(); }

}  // namespace core
