#include "poker/mobile/table/scene/SitButton.h"

#include "poker/mobile/I.h"
#include "poker/mobile/controls/avatar/BaseAvatar.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/table/scene/SitEvent.h"
#include "runtime/MouseEvent.h"

namespace poker {

void SitButton::assemble() {
  Button::assemble();
  setLabel(ui::localized("gameTable_sitButton_label"));
  listen(rt::MouseEvent::CLICK, this, &SitButton::sit);
}

void SitButton::sit() { dispatch<SitEvent>(SitEvent::SIT, place_); }

void SitInviteButton::assemble() {
  Button::assemble();
  place({.width = 26, .height = 26});
  setUpSkin(rt::make<ui::Scale3ImageHorMirror>(I::assets->button_tableInvite_up()));
  setDownSkin(rt::make<ui::Scale3ImageHorMirror>(I::assets->button_tableInvite_down()));
  setIcon(I::assets->icon_tableInvite_up());
  setDownIcon(rt::make<ui::Image>(I::assets->icon_tableInvite_down()));
  listen(rt::MouseEvent::CLICK, this, &SitInviteButton::invite);
}

void SitInviteButton::invite() { dispatch<SitEvent>(SitEvent::INVITE, 0); }

void SitReserved::assemble() {
  Group::assemble();
  constexpr int32_t SIDE = BaseAvatar::BORDER_SMALL_DP;
  add({ui<ui::Image>({.centerX = 0, .centerY = 0}).image(I::assets->asset_avatar_small_innerBg()),
       ui<ui::Scale3ImageHorMirror>({.centerX = 0, .centerY = 0, .width = SIDE, .height = SIDE})
           .image(I::assets->asset_avatarTableBrd()),
       ui<ui::Image>({.centerX = 0, .centerY = 0}).image(I::assets->icon_single_reserve())});
}

}  // namespace poker
