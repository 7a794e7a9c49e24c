#pragma once

#include "ui/controls/Header.h"
#include "ui/controls/ScreenNavigator.h"
#include "ui/controls/TabBar.h"

namespace poker {

// The help pages: how the game works, and the rules of poker. Their tabs are in the owner's header.
class HelpPages : public ui::Group {
  RT_CLASS(HelpPages, Group)
 public:
  // Adds the tabs, and a button for the support desk if there is one.
  void fill(ui::Header& header);

 private:
  void assemble() override;
  void showTab();
  void showSupport();

  rt::Ref<ui::ScreenNavigator> screenNavigator_;
  rt::Ref<ui::TabBar> tabBar_;
};

}  // namespace poker
