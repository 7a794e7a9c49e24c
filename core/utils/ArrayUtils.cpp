#include "core/utils/ArrayUtils.h"

#include <cmath>

#include "runtime/Utf.h"

using namespace rt;

namespace core {

std::vector<Value>& ArrayUtils::itemsOf(const Value& value) {
  if (List* list = value.list()) return list->items;
  throw std::invalid_argument("Methods accepts only Array or Vector");
}

std::vector<Value> ArrayUtils::sortKeys(const Value& element, const std::vector<Field>& fields) {
  std::vector<Value> keys;
  for (const Field& field : fields) {
    Value value = member(element, field.name).value_or(Value());
    if (field.options & NUMERIC) {
      keys.emplace_back(value.toNumber());
    } else {
      std::string text = value.toText();
      if (field.options & CASEINSENSITIVE) text = lowerCase(text);
      keys.emplace_back(text);
    }
  }
  return keys;
}

bool ArrayUtils::isBefore(const std::vector<Value>& a, const std::vector<Value>& b, const std::vector<Field>& fields) {
  for (size_t i = 0; i < fields.size(); ++i) {
    // In a numeric sort, values that aren't numbers come last, to keep the order consistent.
    bool none = a[i].isNumber() && std::isnan(a[i].toNumber());
    bool otherNone = b[i].isNumber() && std::isnan(b[i].toNumber());
    if (none != otherNone) return otherNone;
    auto order = a[i].order(b[i]);
    if (order != 0 && !none) return fields[i].options & DESCENDING ? order > 0 : order < 0;
  }
  return false;
}

Ref<List> ArrayUtils::addToHash(const Value& element, std::string_view key, Map& map, Unique unique) {
  if (key.empty()) return nullptr;
  Ref<List> list = map[key].list();
  if (!list) {
    list = rt::list();
    map.set(key, list);
  }
  if (unique == Unique::Yes && std::find(list->items.begin(), list->items.end(), element) != list->items.end()) {
    throw std::invalid_argument("Element " + element.toText() + " is already in " + Value(list).toText() + " of " +
                                Value(&map).toText() + ".");
  }
  list->items.push_back(element);
  return list;
}

Ref<List> ArrayUtils::removeFromHash(const Value& element, std::string_view key, Map& map, Strict strict,
                                     DeleteEmpty deleteEmpty) {
  if (key.empty()) return nullptr;
  Ref<List> list = map[key].list();
  if (!list) {
    if (strict == Strict::No) return nullptr;
    throw std::invalid_argument("Element list not found for key " + std::string(key) + " in " + Value(&map).toText() +
                                ".");
  }
  auto found = std::find(list->items.begin(), list->items.end(), element);
  if (found != list->items.end()) {
    list->items.erase(found);
  } else if (strict == Strict::Yes) {
    throw std::invalid_argument("Specified element " + element.toText() + " is not an element of collection " +
                                Value(list).toText());
  }
  if (list->items.empty() && deleteEmpty == DeleteEmpty::Yes) map.erase(key);
  return list;
}

Value any(const Map& map, std::initializer_list<std::string_view> names) {
  for (std::string_view name : names) {
    if (const Value* value = map.find(name)) return *value;
  }
  return nullptr;
}

}  // namespace core
