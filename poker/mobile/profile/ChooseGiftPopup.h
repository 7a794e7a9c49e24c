#pragma once

#include "core/utils/Bag.h"
#include "poker/mobile/controls/popups/MobilePopup.h"
#include "poker/mobile/show/Profile.h"
#include "ui/controls/List.h"
#include "ui/controls/TabBar.h"

namespace poker {

// The gift shop, with a tab for each category. The player chooses a gift for one player or the whole table.
class ChooseGiftPopup : public MobilePopup {
  RT_CLASS(ChooseGiftPopup, MobilePopup)
 public:
  void init(const ShowChooseGift& request);
  bool shows(const ShowChooseGift& request) const { return request_.user == request.user; }
  void close() override;

 private:
  void assemble() override;
  static void tabInitializer(ui::Radio& tab, const rt::Value& category);
  void onLoadShopList(rt::Event& event);
  void onTabBarChange();
  void showShop();
  void showShelf();
  void onListItemClick(ui::ListEvent& event);

  ShowChooseGift request_;
  core::Bag bag_;
  rt::Ref<ui::TabBar> tabBar_;
  rt::Ref<ui::List> list_;
  rt::Ref<ui::Node> loadingClip_;
  rt::Ref<ui::Label> failure_;
};

}  // namespace poker
