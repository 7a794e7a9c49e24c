#pragma once

#include <string>
#include <vector>

namespace core {

// Which texts a start-up pass needs, and in which languages ("en_US").
struct L10NParams {
  std::vector<std::string> dictionaries;  // "client", "client::ru_RU", or "client::DEF" for the default language
  std::string defaultDictionary;          // for calls that name none; else the first one
  bool logUsage = false;
  std::string locale;
  std::string defaultLocale;
  std::string nativeLocale;  // the device's
};

}  // namespace core
