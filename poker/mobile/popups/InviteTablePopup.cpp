#include "poker/mobile/popups/InviteTablePopup.h"

#include "core/l10n/Locale.h"
#include "core/utils/Console.h"
#include "poker/core/service/Service.h"
#include "poker/core/stats/Stats_.h"
#include "poker/core/table/Game.h"
#include "poker/core/table/GameModel.h"
#include "poker/core/table/TableInvite_.h"
#include "poker/data/UniverseData.h"
#include "poker/data/user/BulkSocialUsersLoader.h"
#include "poker/data/user/UserCollectionData.h"
#include "poker/mobile/controls/lists/Dividers.h"
#include "poker/mobile/controls/pictures/LoadingClip.h"
#include "poker/mobile/controls/popups/PopupHelper.h"
#include "poker/mobile/popups/InviteTableRenderer.h"
#include "poker/mobile/popups/inviteList.h"
#include "poker/mobile/theme/ComponentNames.h"
#include "poker/mobile/theme/Fonts.h"
#include "poker/mobile/theme/Str.h"
#include "ui/controls/ListEvent.h"

namespace poker {

void InviteTablePopup::assemble() {
  MobilePopup::assemble();
  showDarkModal = true;
  setSizeDp(INVITE_WIDTH, INVITE_HEIGHT);
  header_->setHeightDp(PopupHelper::header_height);
  setPaddingBottomDp(0);
  list_ = makeInviteList(InviteTableRenderer::classOf());
  list_->listen(ui::ListEvent::SELECTION_CHANGED, this, &InviteTablePopup::showSend);
  loadingClip_ = ui<LoadingClip>({.top = 75, .centerX = 0});
  add({
      list_,
      loadingClip_,
      ui(nothingToDisplayLabel_, {.top = 85, .centerX = 0})
          .font(Fonts::FONT_13, Fonts::COLOR_GRAY_2)
          .text("ui.InviteTablePopup.nobody"),
      ui<HorizontalDiv>({.left = -3, .top = 1, .right = -3}),
      ui<HorizontalDiv>({.left = -3, .top = INVITE_FOOTER, .right = -3}),
      ui<ui::Group>({.left = 10, .top = INVITE_FOOTER + 10, .width = 210, .height = 35})
          .add({
              ui<ui::Label>({.centerY = 0, .maxWidth = 210})
                  .font(Fonts::FONT_12, Fonts::COLOR_GRAY_2)
                  .multiline()
                  .text("ui.InviteTablePopup.info"),
          }),
      ui(sendButton_, {.top = INVITE_FOOTER + 10, .right = 9, .width = 202})
          .look(ComponentNames::mainButton())
          .set(&ui::Button::setLabel, Str::mainCaption(core::getLocale("ui.InviteTablePopup.send")))
          .statName("invite_send")
          .click(this, &InviteTablePopup::send),
  });
  sendButton_->setIsEnabled(false);
  nothingToDisplayLabel_->setVisible(false);
}

void InviteTablePopup::init(const ShowTableInvite& record) {
  setTitle(core::getLocale("ui.InviteTablePopup.title"));
  invite_ = record.invite;
  Service& service = Service::core();
  service.stats()->factory().tableInvitation("list")->send();
  const auto buddies = service.game()->model().invite().getListForCall(TableInvite_::Called::LeftOut);
  if (buddies.empty()) return show(buddies);
  core::log("InviteTablePopup: start loading users:" + std::to_string(buddies.size()));
  std::vector<std::string> ids;
  for (const auto& buddy : buddies) ids.push_back(buddy->id());
  service.universe()->people()->createUsersAndLoadSocial(ids)->completeFunction =
      loading_.whileFull([this, buddies](Callback&) { show(buddies); });  // with the names that came
}

void InviteTablePopup::show(const std::vector<rt::Ref<BuddyUserData>>& buddies) {
  loadingClip_->setVisible(false);
  nothingToDisplayLabel_->setVisible(buddies.empty());
  if (!buddies.empty()) list_->setDataProvider(rt::make<ui::ListCollection>(buddies));
  showSend();
}

void InviteTablePopup::showSend() {
  sendButton_->setIsEnabled(!loadingClip_->visible() && !list_->selectedItems().empty());
}

void InviteTablePopup::send() {
  std::vector<std::string> ids;
  for (const rt::Value& item : list_->selectedItems()) ids.push_back(item.as<BuddyUserData>()->id());
  if (invite_ && !ids.empty()) invite_(ids);
  close();
}

}  // namespace poker
