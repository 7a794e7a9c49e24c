#include "poker/mobile/profile/AchievementEventPopup.h"

#include "core/l10n/Locale.h"
#include "poker/data/user/UserData.h"
#include "poker/mobile/I.h"
#include "poker/mobile/PopupRouter.h"
#include "poker/mobile/controls/helpers/lineStart.h"
#include "poker/mobile/controls/lists/Dividers.h"
#include "poker/mobile/theme/ComponentNames.h"
#include "poker/mobile/theme/Str.h"
#include "ui/scene/VGroup.h"

namespace poker {
namespace {

std::string rewardOf(const AchievementData& level) {
  const rt::Ref<MoneyCollectionData> money = level.user() ? level.proto()->getRewardWithBonus(*level.user()) : nullptr;
  if (!money) return {};
  const double chips = money->getValue(MoneyType::CHIPS);
  const double respects = money->getValue(MoneyType::RESPECTS);
  std::string text = chips > 0 ? Str::chips(chips) : std::string();
  if (respects > 0) text += (text.empty() ? "" : " ") + Str::respects(respects);
  return text;
}

}  // namespace

void AchievementEventPopup::assemble() {
  MobilePopup::assemble();
  constexpr int32_t TEXT_WIDTH = 210;
  showDarkModal = true;
  setSizeDp(400, 290);
  setPaddingBottomDp(0);
  const auto text = [](rt::Ref<ui::Label>& label) {
    return ui(label, {.width = TEXT_WIDTH}).font(Fonts::FONT_13, Fonts::COLOR_WHITE, lineStart()).multiline();
  };
  const auto caption = [] {
    return ui<ui::Label>({.width = TEXT_WIDTH}).font(Fonts::FONT_12, Fonts::COLOR_GRAY_2, lineStart());
  };
  add({
      ui<HorizontalDiv>({.left = -3, .top = -2, .right = -3}),
      ui(showcase_, {.left = 10, .top = 16}),
      ui<ui::VGroup>({.left = 152, .top = 14, .gap = 6})
          .add({
              caption().text("ui.AchievementEventPopup.reached"),
              text(body_),
              caption().text("ui.AchievementEventPopup.reward"),
              text(reward_),
              text(nextReward_),
          }),
      ui<HorizontalDiv>({.left = -3, .top = 162, .right = -3}),
      ui<ui::Button>({.top = 174, .centerX = 0, .width = 188})
          .look(ComponentNames::mainButton())
          .set(&ui::Button::setLabel, Str::mainCaption(core::getLocale("ui.AchievementEventPopup.toAchievements")))
          .statName("achievements")
          .click(this, &AchievementEventPopup::gotoAchievements),
  });
}

void AchievementEventPopup::init(const ShowReachedLevel& request) {
  const AchievementData& level = *request.level;
  setTitle(level.name());
  showcase_->setUrl(level.getUrl(ImageSizeType::MEDIUM));
  body_->setText(level.textReason());
  reward_->setText(rewardOf(level));
  const rt::Ref<AchievementData> next = level.getNext();
  nextReward_->setIncludeAndVisible(next != nullptr);
  if (next) {
    nextReward_->setText(core::getLocale("popup.achievement.event.next_label_1_label.v2") + " " + rewardOf(*next));
  }
}

void AchievementEventPopup::gotoAchievements() { I::view->show(ShowProfile{.tab = "achievements"}); }

}  // namespace poker
