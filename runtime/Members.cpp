#include "runtime/Members.h"

#include <charconv>

#include "runtime/Class.h"
#include "runtime/Utf.h"

namespace rt {

namespace {

constexpr size_t LONGEST_LIST = 100000;

std::optional<size_t> indexOf(std::string_view name) {
  size_t index = 0;
  auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), index);
  if (error != std::errc() || end != name.data() + name.size()) return std::nullopt;
  return index;
}

}  // namespace

std::optional<Value> member(const Value& owner, std::string_view name) {
  if (const Map* map = owner.map()) {
    const Value* value = map->find(name);
    return value ? std::optional(*value) : std::nullopt;
  }
  if (const List* list = owner.list()) {
    if (name == "length") return Value(list->size());
    std::optional<size_t> index = indexOf(name);
    return index && *index < list->size() ? std::optional(list->items[*index]) : std::nullopt;
  }
  if (const std::string* text = owner.text()) {
    return name == "length" ? std::optional(Value(utf16Length(*text))) : std::nullopt;
  }
  if (const Class* type = owner.classValue()) {
    const Value* constant = type->constant(name);
    return constant ? std::optional(*constant) : std::nullopt;
  }
  Object* object = owner.object();
  if (!object) return std::nullopt;
  if (auto* dynamic = dynamic_cast<DynamicMembers*>(object); dynamic && dynamic->hasMember(name)) {
    return dynamic->member(name);
  }
  const Class& type = object->classInfo();
  if (const Property* property = type.property(name)) return property->get(*object);
  if (const Method* method = type.method(name)) {
    return Value(function([method, held = Ref<Object>(object)](Arguments arguments) {  //
      return method->call(*held, arguments);
    }));
  }
  return std::nullopt;
}

bool setMember(const Value& owner, std::string_view name, const Value& value) {
  if (Map* map = owner.map()) {
    map->set(name, value);
    return true;
  }
  if (List* list = owner.list()) {
    std::optional<size_t> index = indexOf(name);
    if (!index || *index >= LONGEST_LIST) return false;
    if (*index >= list->size()) list->items.resize(*index + 1);
    list->items[*index] = value;
    return true;
  }
  Object* object = owner.object();
  if (!object) return false;
  if (auto* dynamic = dynamic_cast<DynamicMembers*>(object); dynamic && dynamic->hasMember(name)) {
    dynamic->setMember(name, value);
    return true;
  }
  const Property* property = object->classInfo().property(name);
  if (!property || !property->set) return false;
  property->set(*object, value);
  return true;
}

}  // namespace rt
