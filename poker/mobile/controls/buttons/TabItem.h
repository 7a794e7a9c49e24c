#pragma once

#include <string>

#include "ui/controls/Radio.h"

namespace poker {

// A tab of a `TabBar`.
class TabItem : public rt::Object {
  RT_CLASS(TabItem, Object)
 public:
  explicit TabItem(std::string name = {}, std::string caption = {}, const rt::Value& extra = nullptr,
                   bool isEnabled = true)
      : id(std::move(name)), label(std::move(caption)), extraData(extra), enabled(isEnabled) {}
  static void describe(rt::Members<TabItem>& members) {
    members.field<&TabItem::id>("id");
    members.field<&TabItem::label>("label");
  }

  std::string id;
  std::string label;
  rt::Value extraData;
  bool enabled;

  // For `TabBar::tabInitializer`.
  static void tabInitializer(ui::Radio& radio, const rt::Value& item) {
    const auto* tab = item.as<TabItem>();
    if (!tab) return;
    radio.setLabel(tab->label);
    radio.setIsEnabled(tab->enabled);
  }
};

}  // namespace poker
