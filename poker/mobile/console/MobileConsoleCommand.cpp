#include "poker/mobile/console/MobileConsoleCommand.h"

#include <algorithm>
#include <stdexcept>

#include "core/utils/Hash.h"

namespace poker {

size_t MobileConsoleCommand::requireArgumentsNumber() const {
  return static_cast<size_t>(std::ranges::count(arguments, false, [](const auto& one) { return one->optional; }));
}

std::string& MobileConsoleCommand::valueOf(std::string_view argument) const {
  const auto found = std::ranges::find(arguments, argument, [](const auto& one) { return one->name; });
  if (found == arguments.end()) throw std::invalid_argument(name + " has no argument " + std::string(argument));
  return (*found)->value;
}

rt::Ref<rt::Map> MobileConsoleCommand::serverObject() const {
  rt::Ref<rt::Map> told = rt::map();
  for (const auto& argument : arguments) {
    if (!argument->value.empty()) told->set(argument->name, argument->value);
  }
  return core::Hash::merge(told, {additionalArgs});
}

std::string MobileConsoleCommand::getFullString() const {
  std::string text = name;
  for (const auto& argument : arguments) {
    if (!argument->value.empty()) text += " " + argument->value;
  }
  return text;
}

}  // namespace poker
