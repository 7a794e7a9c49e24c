#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace core {

// A point in time, read through its calendar fields in the device's time zone.
class PDate {
 public:
  PDate();  // now
  explicit PDate(double epochSeconds) : time_(epochSeconds * 1000) {}

  int64_t epoch() const { return static_cast<int64_t>(time_ / 1000); }  // whole seconds since 1970
  void setEpoch(int64_t seconds) { time_ = static_cast<double>(seconds) * 1000; }

  // Replaces "%Y", "%m", "%d", "%H" (without a leading zero), "%M" and "%S"; all else stays.
  std::string strftime(std::string_view format) const;

 private:
  double time_;  // milliseconds since 1970
};

}  // namespace core
