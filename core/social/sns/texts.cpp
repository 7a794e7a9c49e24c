#include "core/social/sns/texts.h"

#include "core/social/base/User.h"

namespace social {

std::vector<std::string> split(std::string_view text, std::string_view separator) {
  std::vector<std::string> parts;
  while (!text.empty()) {
    size_t end = text.find(separator);
    parts.emplace_back(text.substr(0, end));
    if (end == std::string_view::npos) break;
    text.remove_prefix(end + separator.size());
  }
  return parts;
}

int birthdayIn(std::string_view text, std::string_view separator, std::string_view order) {
  std::vector<std::string> parts = split(text, separator);
  parts.resize(order.size());
  auto part = [&](char which) { return rt::Value(parts[order.find(which)]).toInt(); };
  return User::createBirthdayFromYMD(part('y'), part('m'), part('d'));
}

}  // namespace social
