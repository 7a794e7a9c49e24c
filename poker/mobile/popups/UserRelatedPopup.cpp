#include "poker/mobile/popups/UserRelatedPopup.h"

#include "poker/mobile/controls/avatar/AvatarLevel.h"
#include "poker/mobile/controls/events/EventRendererHelper.h"
#include "poker/mobile/controls/helpers/awaitProfile.h"
#include "poker/mobile/controls/helpers/lineStart.h"
#include "poker/mobile/theme/Fonts.h"
#include "ui/scene/HGroup.h"
#include "ui/scene/VGroup.h"

namespace poker {

void UserRelatedPopup::assemble() {
  CustomPopup::assemble();
  autoInit = true;
}

rt::Ref<ui::Group> UserRelatedPopup::getContent() {
  auto avatar = rt::make<AvatarLevel>();
  avatar->showProfile = showProfile;
  avatar->setUser(user_);
  const rt::Ref<ui::VGroup> column = ui<ui::VGroup>({.width = TEXT_WIDTH, .gap = 6});
  column->setPaddingBottomDp(18);
  column->add({ui(name_, {.width = TEXT_WIDTH}).font(Fonts::FONT_13, Fonts::COLOR_WHITE, lineStart()).multiline()});
  if (const auto description = getCustomDescriptionGroup()) column->addChild(description);
  rt::Ref<ui::HGroup> row = ui<ui::HGroup>({.gap = 15});
  row->setPaddingLeftDp(15);
  row->setPaddingRightDp(25);
  row->setPaddingTopDp(11);
  row->add({avatar, column});

  loading_.empty();
  awaitProfile(loading_, user_, this, &UserRelatedPopup::showName);
  showName();
  return row;
}

void UserRelatedPopup::showName() {
  constexpr int32_t LONGEST_NAME = 30;
  name_->setText(EventRendererHelper::nameOf(user_.get(), LONGEST_NAME));
}

rt::Ref<ui::Group> UserRelatedPopup::explain(const std::string& text) {
  return ui<ui::Group>({.width = TEXT_WIDTH})
      .add({ui<ui::Label>({.width = TEXT_WIDTH}).font(Fonts::FONT_12).multiline().set(&ui::Label::setText, text)});
}

}  // namespace poker
