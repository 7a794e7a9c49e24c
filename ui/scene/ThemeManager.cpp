#include "ui/scene/ThemeManager.h"

#include <map>
#include <string>
#include <typeindex>
#include <unordered_map>

#include "ui/scene/Node.h"

namespace ui {

namespace {

using Looks = std::map<std::string, ThemeManager::Initializer, std::less<>>;
std::unordered_map<std::type_index, Looks>& looksOfClasses() {
  static std::unordered_map<std::type_index, Looks> looks;
  return looks;
}

}  // namespace

void ThemeManager::set(const std::type_info& type, std::string_view name, Initializer dress) {
  looksOfClasses()[type].insert_or_assign(std::string(name), std::move(dress));
}

void ThemeManager::initialize(Node& node) const {
  auto looks = looksOfClasses().find(typeid(node));
  if (looks == looksOfClasses().end()) return;
  auto look = looks->second.find(node.name());
  if (look == looks->second.end()) return;
  Initializer dress = look->second;  // it may register others
  dress(node);
}

}  // namespace ui
