#pragma once

#include "ui/controls/Header.h"
#include "ui/controls/ScreenNavigator.h"
#include "ui/controls/TabBar.h"

namespace poker {

// How the game goes and the rules of poker, one at a time. Whoever shows them has the header for their tabs.
class HelpPages : public ui::Group {
  RT_CLASS(HelpPages, Group)
 public:
  // With the tabs, and with a way to the staff.
  void fill(ui::Header& header);

 private:
  void assemble() override;
  void showTab();
  void showSupport();

  rt::Ref<ui::ScreenNavigator> screenNavigator_;
  rt::Ref<ui::TabBar> tabBar_;
};

}  // namespace poker
