#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/Value.h"

namespace core {

// Operations on maps. Null counts as an empty map.
struct Hash {
  // 32 bits of a text's bytes. Names local stores and gives users a number, so it must never change.
  static uint32_t fromString(std::string_view text);

  // The value at a path such as "social.user.id", or null. Any member counts, those of objects included.
  static rt::Value get(const rt::Value& map, std::string_view path);
  static std::vector<std::string> keys(const rt::Value& map);
  static std::vector<rt::Value> values(const rt::Value& map);
  static size_t size(const rt::Value& map) { return map.map() ? map.map()->size() : 0; }
  static bool empty(const rt::Value& map) { return size(map) == 0; }

  // Puts the sources' members into the target, made when it is null, and returns it. Maps that stand on both sides are
  // merged in place; everything else is shared, not copied.
  static rt::Ref<rt::Map> merge(const rt::Value& target, std::initializer_list<rt::Value> sources);

  // A new map with the members of both. Where both have a map under a key, those are merged, too; otherwise the second
  // one wins. Neither is changed: others may hold them.
  static rt::Ref<rt::Map> merged(const rt::Value& first, const rt::Value& second);

  // From each element to its position, counted from 1, or to 1 with the flag.
  static rt::Ref<rt::Map> fromArray(const std::vector<rt::Value>& list, bool ones = false);

  // Whether both say the same at every level. Maps must also agree in their order.
  static bool compare(const rt::Value& a, const rt::Value& b);
};

// A short text that tells living objects apart; empty for null.
std::string getHash(const rt::Object* object);

}  // namespace core
