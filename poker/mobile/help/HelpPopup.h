#pragma once

#include "poker/mobile/Popups.h"
#include "poker/mobile/controls/MobilePopup.h"
#include "ui/controls/ScreenNavigator.h"
#include "ui/controls/TabBar.h"

namespace poker {

// Help at the table, over the whole screen: how the game goes, and the rules of poker.
class HelpPopup : public MobilePopup {
  RT_CLASS(HelpPopup, MobilePopup)
 public:
  void init(const ShowHelp& record);

 private:
  void assemble() override;
  rt::Ref<ui::Header> createHeader() override { return nullptr; }  // its own one lies over the texts
  void showTab();
  void showSupport();

  ui::ListCollection::Items tabs_;
  rt::Ref<ui::ScreenNavigator> screenNavigator_;
  rt::Ref<ui::TabBar> tabBar_;
  rt::Ref<ui::Button> supportButton_;
};

}  // namespace poker
