#include "runtime/Class.h"

#include <map>
#include <string>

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
