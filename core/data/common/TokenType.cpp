#include "core/data/common/TokenType.h"

#include <algorithm>

#include "core/l10n/Locale.h"
#include "core/utils/ArrayUtils.h"

using rt::Value;

namespace core {

std::string TokenType::getText(std::string_view token) {
  if (setOf(ADD, MULTIPLY, DIVIDE).has(token)) return std::string(token);
  if (token == NOT_EQUAL) return getLocale("token.not_equal");
  if (token == GREATER) return getLocale("token.greater");
  if (token == GREATER_OR_EQUAL) return getLocale("token.greater_or_equal");
  if (token == LESS) return getLocale("token.less");
  if (token == LESS_OR_EQUAL) return getLocale("token.less_or_equal");
  if (token == OR) return getLocale("token.or");
  if (token == AND) return getLocale("token.and");
  if (token == PERCENT) return getLocale("token.percent");
  return {};
}

bool TokenType::comparable(std::string_view token) {
  return setOf(EQUAL, NOT_EQUAL, GREATER, GREATER_OR_EQUAL, LESS, LESS_OR_EQUAL).has(token);
}

bool TokenType::compare(std::string_view token, const Value& a, const Value& b) {
  auto equalsA = [&a](const Value& other) { return a.looselyEquals(other); };
  if (token == EQUAL) return equalsA(b);
  if (token == NOT_EQUAL) return !equalsA(b);
  if (token == GREATER) return a.order(b) > 0;
  if (token == GREATER_OR_EQUAL) return a.order(b) >= 0;
  if (token == LESS) return a.order(b) < 0;
  if (token == LESS_OR_EQUAL) return a.order(b) <= 0;
  if (token == OR) return b.list() && std::any_of(b.list()->items.begin(), b.list()->items.end(), equalsA);
  if (token == AND) return !b.list() || std::all_of(b.list()->items.begin(), b.list()->items.end(), equalsA);
  return false;
}

}  // namespace core
