#pragma once

#include <string>
#include <vector>

#include "core/l10n/ExponentFormatter.h"
#include "poker/data/money/MoneyData.h"
#include "poker/mobile/theme/Fonts.h"
#include "ui/controls/Button.h"

namespace poker {

class FillupNotificationData;
class GiftData;
class GiftNotificationData;
class HandRewardNotificationData;
class IAchievement;
class NotificationData;
class PokerUser;
class UserData;

// What rows of the feed and notices have in common: both tell of the same events. Lengths are dp.
struct EventRendererHelper {
  EventRendererHelper() = delete;

  static constexpr int32_t RENDERER_HEIGHT = 68;
  static constexpr int32_t RENDERER_HEIGHT_FAT_COLLECTION = 88;
  static constexpr int32_t ICON_BORDER_X = 6;  // from the edge to a picture or a button
  static constexpr int32_t ICON_WIDTH = 56;
  static constexpr int32_t LABEL_LEFT = 80;
  static constexpr int32_t BUTTON_WIDTH = 35;
  static constexpr int32_t BUTTON_GAP = 8;

  static constexpr const Font& TEXT_FONT = Fonts::FONT_13;

  // ---- Texts. Names come from others: they are cut first and then escaped.

  static std::string nameOf(const UserData* user, int32_t most = 0);  // empty for nobody; 0 doesn't cut
  static int32_t sexOf(const UserData* user);
  static std::string emphasised(const std::string& text, uint32_t color = Fonts::COLOR_YELLOW);
  static std::string giftName(const GiftData& gift);

  // Chips first, then coins, then respects.
  static std::vector<rt::Ref<MoneyData>> inOrder(std::vector<rt::Ref<MoneyData>> amounts);
  static std::string amounts(const std::vector<rt::Ref<MoneyData>>& amounts,
                             const core::ExponentFormatter* formatter = nullptr);
  static std::string amountList(const std::vector<rt::Ref<MoneyData>>& amounts);  // for running texts, as they come

  enum class Length : bool { Short, Full };
  // It comes with words of its own, or tells who gave it, unless he doesn't want that.
  static std::string giftText(const GiftNotificationData& notice, const std::string& giver, Length length);
  static std::string fillupText(const FillupNotificationData& fillup, const std::string& name,
                                const std::string& amounts, Length length);

  static std::string milestoneHeading();
  // What the player had to do with the hand. It names the hand first, behind the heading where there is one.
  static std::string milestoneText(const HandRewardNotificationData& reward, const std::string& heading = {});

  // ---- Buttons

  struct ButtonData {
    const char* look;
    rt::Ref<ui::SubTexture> icon;
    const char* statName;
  };
  // At most two, the last one at the right. The text ends before them.
  static void showButtons(std::initializer_list<ButtonData> buttons, ui::Button& left, ui::Button& right,
                          ui::Label& text, int32_t edge);
  enum class Answer : bool { Refuse, Agree };
  static void answer(NotificationData& buddyRequest, Answer answer);  // unless that was done elsewhere
  // Answers with coins, once the player may give any.
  static ButtonData coinsButton(const char* statName);
  static void giveCoins(const rt::Ref<PokerUser>& to);

  // ---- What a tap on a picture opens

  static void openAchievement(const IAchievement& achievement);
};

}  // namespace poker
