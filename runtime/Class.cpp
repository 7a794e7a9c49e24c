#include "runtime/Class.h"

#include <map>
#include <set>
#include <stdexcept>
#include <string>
#include <typeindex>

#include "runtime/Event.h"

namespace rt {

namespace {

std::map<std::string, const Class*, std::less<>>& definitions() {
  static auto* classes = new std::map<std::string, const Class*, std::less<>>;
  return *classes;
}

template <class T>
const T* named(const std::vector<T>& members, std::string_view name) noexcept {
  for (const T& member : members) {
    if (member.name == name) return &member;
  }
  return nullptr;
}

}  // namespace

const Class& Class::of(const Object& object) {
  const Class& type = object.classInfo();
  if (!type.base_ || !type.type_ || *type.type_ == typeid(object)) return type;
  static auto* reported = new std::set<std::type_index>;
  if (reported->insert(typeid(object)).second) {
    reportUncaught(std::make_exception_ptr(
        std::logic_error("A subclass of " + std::string(type.name()) + " lacks RT_CLASS: " + typeid(object).name())));
  }
  return type;
}

bool Class::isA(const Class& other) const noexcept {
  for (const Class* type = this; type; type = type->base_) {
    if (type == &other) return true;
  }
  return false;
}

const Property* Class::property(std::string_view name) const noexcept {
  const Property* found = named(properties_, name);
  return found || !base_ ? found : base_->property(name);
}

const Method* Class::method(std::string_view name) const noexcept {
  const Method* found = named(methods_, name);
  return found || !base_ ? found : base_->method(name);
}

const Value* Class::constant(std::string_view name) const noexcept {
  const Static* found = named(statics_, name);
  if (found) return &found->value;
  return base_ ? base_->constant(name) : nullptr;
}

void Class::define(std::string_view qualifiedName, const Class& type) {
  definitions().insert_or_assign(std::string(qualifiedName), &type);
}

const Class* Class::find(std::string_view qualifiedName) {
  auto found = definitions().find(qualifiedName);
  return found == definitions().end() ? nullptr : found->second;
}

std::string_view Class::qualifiedName() const {
  for (const auto& [name, type] : definitions()) {
    if (type == this) return name;
  }
  return name_;
}

}  // namespace rt
