#include "core/l10n/PDate.h"

#include <ctime>

#include "runtime/Loop.h"

namespace core {

PDate::PDate() : time_(static_cast<double>(rt::Loop::get().wall())) {}

std::string PDate::strftime(std::string_view format) const {
  std::time_t seconds = epoch();
  std::tm date{};
  localtime_r(&seconds, &date);
  auto twoDigits = [](int value) { return (value < 10 ? "0" : "") + std::to_string(value); };
  std::string text;
  for (size_t i = 0; i < format.size(); ++i) {
    char directive = format[i] == '%' && i + 1 < format.size() ? format[i + 1] : 0;
    switch (directive) {
      case 'Y':
        text += std::to_string(date.tm_year + 1900);
        break;
      case 'm':
        text += twoDigits(date.tm_mon + 1);
        break;
      case 'd':
        text += twoDigits(date.tm_mday);
        break;
      case 'H':
        text += std::to_string(date.tm_hour);
        break;
      case 'M':
        text += twoDigits(date.tm_min);
        break;
      case 'S':
        text += twoDigits(date.tm_sec);
        break;
      default:
        text += format[i];
        continue;
    }
    ++i;
  }
  return text;
}

}  // namespace core
