#include "poker/mobile/controls/popups/RadioTabPopup.h"

#include "poker/mobile/I.h"
#include "poker/mobile/controls/pictures/LoadingClip.h"
#include "poker/mobile/controls/popups/PopupHelper.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/ComponentNames.h"
#include "poker/mobile/theme/Fonts.h"
#include "ui/scene/HGroup.h"
#include "ui/scene/VerticalLayout.h"

namespace poker {

void RadioTabPopup::assemble() {
  MobilePopup::assemble();
  setSizeDp(PopupHelper::popup_width, PopupHelper::popup_height);
  setBackgroundSkin(rt::make<ui::Scale9ImageTiled>(I::assets->bkg_basicPopup()));
  loading_ = rt::make<LoadingClip>();
  loading_->setHorizontalCenter(0);
  loading_->setVerticalCenter(0);
  add({
      ui<ui::HGroup>({.left = 4, .top = 4, .right = 4, .bottom = 4, .gap = -8})
          .add({
              ui(screens_, {.wide = 100, .high = 100}),
              ui(tabs_, {.gap = 10}).on(rt::Event::CHANGE, this, &RadioTabPopup::onTabBarChange),
          }),
      loading_,
      ui(nothing_, {.centerX = 0, .centerY = 0}).font(Fonts::FONT_13, Fonts::COLOR_GRAY),
  });
  tabs_->setLayout(rt::make<ui::VerticalLayout>());
  tabs_->setPaddingTopDp(10);
  tabs_->tabName = ComponentNames::TAB;
  tabs_->tabInitializer = [this](ui::Radio& radio, const rt::Value& item) { tabInitializer(radio, item); };
  hideLoad();
}

void RadioTabPopup::setScreens(const Screens& screens) {
  tabs_->setDataProvider(rt::make<ui::ListCollection>(screens));
  for (const auto& screen : screens) screens_->addScreen(screen);
}

void RadioTabPopup::setScreen(std::string_view screenID) {
  for (int32_t i = 0; i < tabs_->dataProvider()->length(); ++i) {
    const rt::Value& item = tabs_->dataProvider()->getItemAt(i);
    if (item.as<ui::ScreenNavigatorItem>()->screenID == screenID) return tabs_->setSelectedItem(rt::Value(item));
  }
}

void RadioTabPopup::onTabBarChange() {
  const auto* screen = selectedTab().as<ui::ScreenNavigatorItem>();
  if (screen) screens_->showScreen(screen->screenID);
}

void RadioTabPopup::showLoad() {
  loading_->setVisible(true);
  screens_->setVisible(false);
}

void RadioTabPopup::hideLoad() {
  loading_->setVisible(false);
  screens_->setVisible(true);
}

void RadioTabPopup::showNothing(std::string_view reason) {
  loading_->setVisible(false);
  nothing_->setText(reason);
}

}  // namespace poker
