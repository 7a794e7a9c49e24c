#include "core/social/sns/texts.h"

#include <algorithm>

#include "core/crypt/MD5.h"
#include "core/social/Social.h"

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

std::vector<rt::Value> itemsOf(const rt::Value& list) {
  return list.list() ? list.list()->items : std::vector<rt::Value>();
}

std::vector<rt::Value> itemsUnder(const rt::Value& answer, std::string_view key) {
  return itemsOf(answer.list() ? answer : answer[key]);
}

int sexIn(const rt::Value& said, std::string_view female) {
  if (said.isEmpty()) return User::SEX_UNKNOWN;
  return said.toText() == female ? User::SEX_FEMALE : User::SEX_MALE;
}

int birthdayIn(std::string_view text, std::string_view separator, std::string_view order) {
  std::vector<std::string> parts = split(text, separator);
  parts.resize(order.size());
  auto part = [&](char which) { return rt::Value(parts[order.find(which)]).toInt(); };
  return User::createBirthdayFromYMD(part('y'), part('m'), part('d'));
}

rt::Ref<rt::Map> inOrder(const rt::Map& fields) {
  std::vector<std::string> names;
  for (const auto& [name, value, erased] : fields) names.push_back(name);
  std::ranges::sort(names);
  auto sorted = rt::map();
  for (const std::string& name : names) sorted->set(name, fields[name]);
  return sorted;
}

std::string signedText(const rt::Map& fields) {
  const rt::Ref<rt::Map> sorted = inOrder(fields);
  std::string text;
  for (const auto& [name, value, erased] : *sorted) text += name + "=" + value.toText();
  return text;
}

void signAsPlayer(rt::Map& fields) {
  fields.set("sig", core::MD5::hex_md5(Social().myself->id() + signedText(fields) + Social().app->publicKey));
}

}  // namespace social
