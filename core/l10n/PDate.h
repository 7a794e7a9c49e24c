#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "runtime/Value.h"

namespace core {

class PDateRel;

// A moment to the millisecond, read and changed through its calendar fields in the device's time zone. A field written
// beyond its range carries into the larger ones: month 13 is January of the next year, day 0 the last day of the month
// before. Dates are compared by their `epoch`. One made from an unreadable text reads 0 everywhere.
class PDate {
 public:
  PDate();  // now
  explicit PDate(double epochSeconds) : milliseconds_(epochSeconds * 1000) {}
  // Epoch seconds as a number or text, "2024-03-15 12:30:00", [year, month, day, hour, minute, second, millisecond], or
  // a map such as `hash` gives.
  explicit PDate(const rt::Value& value);

  // ---- Fields

  int64_t epoch() const;  // whole seconds since 1970, cut toward zero
  void setEpoch(double seconds) { milliseconds_ = seconds * 1000; }

  int year() const;
  int month() const;  // 1 to 12
  int day() const;
  int hour() const;
  int min() const;
  int sec() const;
  int msec() const;
  int wday() const;  // 1 is Sunday
  int yday() const;  // 1 is the first of January
  int daysInMonth() const { return daysInMonth(year(), month()); }

  void setYear(int year);
  void setMonth(int month);
  void setDay(int day);
  void setHour(int hour);
  void setMin(int minute);
  void setSec(int64_t second);
  void setMsec(int millisecond);

  // ---- The same fields under their other names and countings

  int year_() const { return year() - 1900; }
  int month_() const { return month() - 1; }
  int wday_() const { return wday() - 1; }
  int mon() const { return month(); }
  int mon_() const { return month_(); }
  int mday() const { return day(); }
  int minute() const { return min(); }
  int second() const { return sec(); }
  int millisecond() const { return msec(); }
  void setYear_(int year) { setYear(year + 1900); }
  void setMonth_(int month) { setMonth(month + 1); }
  void setMon(int month) { setMonth(month); }
  void setMon_(int month) { setMonth_(month); }
  void setMday(int day) { setDay(day); }
  void setMinute(int minute) { setMin(minute); }
  void setSecond(int second) { setSec(second); }
  void setMillisecond(int millisecond) { setMsec(millisecond); }

  // ---- Calendar arithmetic

  PDate clone() const { return PDate(static_cast<double>(epoch())); }  // at whole seconds
  PDate& truncate();                                                   // to the start of the day
  // Year first, then each smaller field, every step carrying before the next.
  PDate add(const PDateRel& interval) const;
  PDate subtract(const PDateRel& interval) const;
  PDate& addME(const PDateRel& interval);
  PDate& subtractME(const PDateRel& interval);
  PDateRel diffWith(const PDate& other) const;  // from the other to this one

  static bool isLeapYear(int year);
  static int daysInMonth(int year, int month);
  static int christDays(int year);  // their difference from one year to the next is the number of its days

  // ---- Texts and plain data

  // "%Y", "%m", "%d", "%H", "%M" and "%S", two digits each but for the year and the hour; all else stays.
  std::string strftime(std::string_view format) const;
  std::string toString() const { return strftime("%Y-%m-%d %H:%M:%S"); }
  rt::Ref<rt::Map> hash() const;
  rt::Ref<rt::List> array() const;

  // The short interval text of a number of seconds, or of this date's `epoch` taken for one.
  std::string formatInterval() const;
  static std::string formatInterval(const PDateRel& interval);
  static std::string formatIntervalNumeric(const PDateRel& interval);

 private:
  struct Fields;
  Fields fields() const;
  void set(const Fields& fields);

  double milliseconds_;
};

}  // namespace core
