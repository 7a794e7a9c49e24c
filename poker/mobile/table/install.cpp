#include "poker/mobile/Features.h"
#include "poker/mobile/table/SNGGame.h"
#include "poker/mobile/table/TableInvite.h"
#include "poker/mobile/table/panels/GameExitPanel.h"
#include "poker/mobile/table/raise/RaiseRadialSlider.h"
#include "poker/mobile/table/raise/RaiseVerticalSlider.h"
#include "poker/mobile/table/scene/Chips.h"
#include "poker/mobile/table/scene/PauseTimeLabel.h"
#include "poker/mobile/table/scene/SitButton.h"
#include "poker/mobile/theme/Looks.h"
#include "poker/mobile/theme/PokerMobileTheme.h"
#include "ui/scene/Scale3ImageVer.h"

namespace poker {

namespace {

void dressRaiseSlider(RaiseVerticalSlider& slider) {
  slider.progressBar()->setBackgroundSkin(rt::make<ui::Scale3ImageVer>(I::assets->scroll_vertical_bkg()));
  slider.progressBar()->setFillSkin(rt::make<ui::Scale3ImageVer>(I::assets->scroll_vertical_bkgFilled()));
  dressThumb(*slider.thumb(), plain<&Assets::scroll_buttonLong_up>, plain<&Assets::scroll_buttonLong_down>,
             plain<&Assets::scroll_buttonLong_down>);
}

void dressRadialSlider(ui::SliderBase& slider) {
  dressThumb(*slider.thumb(), plain<&Assets::radial_slider_thumb_up>, plain<&Assets::radial_slider_thumb_down>);
}

void addTableLooks() {
  using Theme = ui::ThemeManager;
  Theme::setInitializerForClass<ChipLabel>(dressLabel);
  Theme::setInitializerForClass<PauseTimeLabel>(dressLabel);
  Theme::setInitializerForClass<RaiseVerticalSlider>(dressRaiseSlider);
  Theme::setInitializerForClass<RadialSlider>(dressRadialSlider);
  Theme::setInitializerForClass<RaiseRadialSlider>(dressRadialSlider);
  addLook<SitButton>({.skins = {plain<&Assets::button_table_sit_up>, plain<&Assets::button_table_sit_down>},
                      .paddingLeft = 10,
                      .paddingRight = 10,
                      .downOffset = PokerMobileTheme::DOWN_OFFSET_Y,
                      .more = [](ui::Button& button) { button.setUpTextFormat(brownOnGold().format()); }});
  addLook<LeaveButton>({.skins = {mirrored<&Assets::button_bkgExit>},
                        .icon = plain<&Assets::icon_button_exit>,
                        .text = BOLD,
                        .paddingLeft = 10,
                        .paddingRight = 12,
                        .downOffset = PokerMobileTheme::DOWN_OFFSET_Y,
                        .row = ui::Align::Center,
                        .gap = 6});
  addLook<SeatButton>({.skins = {stretched<&Assets::button_tableGlass_up>, stretched<&Assets::button_tableGlass_down>},
                       .text = BOLD,
                       .paddingLeft = 13,
                       .paddingRight = 13,
                       .downOffset = PokerMobileTheme::DOWN_OFFSET_Y});
}

}  // namespace

void installTable(Features& features) {
  features.looks.push_back(addTableLooks);
  features.tableComponent<TableInvite>();
  features.tableComponent<SNGGame>();
}

}  // namespace poker
