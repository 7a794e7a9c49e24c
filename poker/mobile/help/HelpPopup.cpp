#include "poker/mobile/help/HelpPopup.h"

#include "core/l10n/Locale.h"
#include "poker/mobile/I.h"
#include "poker/mobile/PopupRouter.h"
#include "poker/mobile/controls/Background.h"
#include "poker/mobile/controls/TabItem.h"
#include "poker/mobile/help/HelpScreens.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/ComponentNames.h"
#include "ui/scene/Scale9Image.h"

namespace poker {

void HelpPopup::assemble() {
  using core::getLocale;
  MobilePopup::assemble();
  constexpr int32_t HEADER_HEIGHT = 44;
  constexpr int32_t CLOSE_BUTTON_HEIGHT = 36;
  place({.wide = 100, .high = 100});
  setPaddingLeftDp(0);
  setPaddingRightDp(0);
  setPaddingBottomDp(6);
  setBackgroundSkin(rt::make<Background>());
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
  bar->rightGroup()->setPaddingTopDp((HEADER_HEIGHT - CLOSE_BUTTON_HEIGHT) / 2);
  tabBar_->firstTabName = ComponentNames::HEADER_TAB_FIRST;
  tabBar_->lastTabName = ComponentNames::HEADER_TAB_LAST;
  tabBar_->tabInitializer = TabItem::tabInitializer;
  add({
      ui<Group>({.left = 10, .top = HEADER_HEIGHT + 8, .right = 10, .bottom = 4})
          .set(&Group::setBackgroundSkin, rt::make<ui::Scale9Image>(I::assets->bkg_content()))
          .add({ui(screenNavigator_, {.left = 10, .top = 2, .right = 4, .bottom = 2})  // the scroll bar's lane is free
                    .set(&Group::setClipContent, true)}),
      bar,
  });
  const auto addScreen = [this](const char* id, const rt::Ref<HelpColumn>& screen) {
    screen->setPercentWidth(100);
    screen->setPercentHeight(100);
    screen->contentGroup()->setPaddingBottomDp(8);  // off the frame
    screenNavigator_->addScreen(rt::make<ui::ScreenNavigatorItem>(id, screen));
  };
  addScreen(HelpCommonScreen::ID, rt::make<HelpCommonScreen>());
  addScreen(HelpRulesScreen::ID, rt::make<HelpRulesScreen>());
}

void HelpPopup::init(const ShowHelp&) { tabBar_->setDataProvider(rt::make<ui::ListCollection>(tabs_)); }

void HelpPopup::showTab() { screenNavigator_->showScreen(tabBar_->selectedItem().as<TabItem>()->id); }

void HelpPopup::showSupport() { I::view->show(ShowSupport{}); }

}  // namespace poker
