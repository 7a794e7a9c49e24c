#include "poker/mobile/help/HelpPopup.h"

#include "core/l10n/Locale.h"
#include "poker/mobile/I.h"
#include "poker/mobile/PopupRouter.h"
#include "poker/mobile/controls/TabItem.h"
#include "poker/mobile/help/HelpScreens.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/ComponentNames.h"
#include "ui/scene/TiledImage.h"

namespace poker {

void HelpPopup::assemble() {
  using core::getLocale;
  MobilePopup::assemble();
  constexpr int32_t HEADER_HEIGHT = 44;
  constexpr int32_t TEXT_WIDTH_PERCENT = 90;
  place({.wide = 100, .high = 100});
  setPaddingLeftDp(0);
  setPaddingRightDp(0);
  setPaddingBottomDp(6);
  setBackgroundSkin(rt::make<ui::TiledImage>(I::assets->bg_tile()));
  tabs_ = {rt::make<TabItem>(HelpCommonScreen::ID, getLocale("help_control_commonLabel")),
           rt::make<TabItem>(HelpRulesScreen::ID, getLocale("help_control_rulesLabel"))};
  rt::Ref<ui::Header> bar =
      ui<ui::Header>({.left = 0, .top = 0, .right = 0, .height = HEADER_HEIGHT}).look(ComponentNames::HEADER_TOP);
  bar->setPaddingLeftDp(6);
  bar->setPaddingRightDp(6);
  bar->addLeftItem(ui(supportButton_)
                       .look(ComponentNames::BUTTON_GLASS_ICON)
                       .set(&ui::Button::setUpIcon, rt::make<ui::Image>(I::assets->icon_button_support()))
                       .set(&ui::Button::setStatName, "help_support")
                       .click(this, &HelpPopup::showSupport));
  bar->addCenterItem(ui(tabBar_).on(rt::Event::CHANGE, this, &HelpPopup::showTab));
  closeButton_ = createCloseButton();
  bar->addRightItem(closeButton_);
  tabBar_->firstTabName = ComponentNames::HEADER_TAB_FIRST;
  tabBar_->lastTabName = ComponentNames::HEADER_TAB_LAST;
  tabBar_->tabInitializer = TabItem::tabInitializer;
  add({ui(screenNavigator_, {.top = HEADER_HEIGHT, .bottom = 0, .centerX = 0, .wide = TEXT_WIDTH_PERCENT}), bar});
  const auto addScreen = [this](const char* id, const rt::Ref<ui::Node>& screen) {
    screen->setPercentWidth(100);
    screen->setPercentHeight(100);
    screenNavigator_->addScreen(rt::make<ui::ScreenNavigatorItem>(id, screen));
  };
  addScreen(HelpCommonScreen::ID, rt::make<HelpCommonScreen>());
  addScreen(HelpRulesScreen::ID, rt::make<HelpRulesScreen>());
}

void HelpPopup::init(const ShowHelp&) { tabBar_->setDataProvider(rt::make<ui::ListCollection>(tabs_)); }

void HelpPopup::showTab() { screenNavigator_->showScreen(tabBar_->selectedItem().as<TabItem>()->id); }

void HelpPopup::showSupport() { I::view->show(ShowSupport{}); }

}  // namespace poker
