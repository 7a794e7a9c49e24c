#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "runtime/Class.h"

namespace ui {

class Node;

// Gives nodes their looks: skins, text formats, sizes. The app's theme registers a function for a class and a style
// name; it dresses each node of exactly that class and name when the node first reaches the stage, and again when it
// is renamed. The functions belong to the whole program.
//
//   ThemeManager::setInitializerForClass<Button>("buttonBlueWide", [](Button& button) { ... });
class ThemeManager : public rt::Object {
  RT_CLASS(ThemeManager, Object)
 public:
  using Initializer = std::function<void(Node&)>;

  // Replaces a former one. Without a name it serves the nodes that have none.
  template <class T, class F>
  static void setInitializerForClass(std::string_view name, F dress) {
    set(typeid(T), T::classOf().name(), name, [dress = std::move(dress)](Node& node) { dress(static_cast<T&>(node)); });
  }
  template <class T, class F>
  static void setInitializerForClass(F dress) {
    setInitializerForClass<T>({}, std::move(dress));
  }

  // A name that nobody registered for the node's class leaves it bare, and is reported. Without a name it may be so.
  void initialize(Node& node) const;

  // All that are registered, as "Button buttonBlueWide" or "Label".
  static std::vector<std::string> looks();
  // For programs that show one theme after another.
  static void clear();

 private:
  static void set(const std::type_info& type, std::string_view typeName, std::string_view name, Initializer dress);
};

}  // namespace ui
