#include "poker/mobile/popups/BuddiesPopup.h"

#include "core/l10n/Locale.h"
#include "core/utils/HTMLUtils.h"
#include "poker/data/UniverseData.h"
#include "poker/data/buddy/BuddyCollectionData.h"
#include "poker/mobile/controls/avatar/AvatarLevel.h"
#include "poker/mobile/theme/Str.h"
#include "ui/scene/HGroup.h"
#include "ui/scene/VGroup.h"

using core::getLocale;

namespace poker {

void BuddiesPopup::assemble() {
  CustomPopup::assemble();
  autoInit = true;
}

std::optional<CustomPopupSettings> BuddiesPopup::settings() {
  const bool isEnd = record_.isEnd;
  return CustomPopupSettings{
      .title = isEnd ? getLocale("buddy.popup.remove.title") : getLocale("buddy.popup.add.title"),
      .button1 = CustomPopupButtonConfig{
          .label = isEnd ? getLocale("buddy.popup.remove.button") : getLocale("buddy.popup.add.button"),
          .callback = [this](ButtonData*) { confirm(); },
          .statName = isEnd ? "buddy_remove" : "buddy_add"}};
}

rt::Ref<ui::Group> BuddiesPopup::getContent() {
  constexpr int32_t TEXT_WIDTH = 237;
  constexpr int32_t LONGEST_NAME = 30;
  const auto avatar = rt::make<AvatarLevel>();
  avatar->setUser(record_.user);
  const auto line = [](const Font& font, const std::string& text) {
    return ui<ui::Label>({.width = TEXT_WIDTH})
        .font(font.name())
        .set(&ui::Label::setMultiline, true)
        .set(&ui::Label::setText, text);
  };
  rt::Ref<ui::HGroup> row =
      ui<ui::HGroup>({.gap = 15})
          .add({
              avatar,
              ui<ui::VGroup>({.gap = 6})
                  .add({
                      line(Fonts::FONT_13, core::HTMLUtils::escape(Str::truncName(record_.user->name(), LONGEST_NAME))),
                      line(Fonts::FONT_12,
                           record_.isEnd ? getLocale("buddy.popup.remove.text") : getLocale("buddy.popup.add.text")),
                  }),
          });
  row->setPaddingLeftDp(15);
  return row;
}

void BuddiesPopup::confirm() {
  BuddyCollectionData& buddies = *UniverseData::current()->buddies();
  const std::string& id = record_.user->id();
  if (!record_.isEnd) return buddies.request_add(id);
  if (const auto buddy = buddies.getBuddyByID(id, BuddyCollectionData::Requested::Included)) buddy->request_remove();
}

}  // namespace poker
