#include "poker/mobile/theme/Str.h"

#include <gtest/gtest.h>

#include "tests/support/Support.h"
#include "ui/core/dpi.h"

namespace poker {

namespace {

std::string picture(const char* name, int x, int y) {
  return "<img src = '" + std::string(name) + "' xOffset = '" + std::to_string(x) + "' yOffset = '" +
         std::to_string(y) + "'/>";
}

}  // namespace

TEST(Str, IconsAreAlignedAtEveryDensity) {
  const struct {
    double density;
    int micro, oneDp, minusOneDp, medium, big, huge, stack, event, cards;
  } cases[] = {{1, 6, 1, -1, 6, 9, 10, 1, 7, 3},
               {1.5, 8, 1, -1, 9, 13, 15, 2, 10, 2},
               {2, 10, 2, -2, 12, 18, 20, 3, 14, 2},
               {3, 15, 3, -3, 18, 27, 30, 5, 21, 3},
               {4, 20, 4, -4, 24, 36, 40, 7, 28, 4}};
  for (const auto& c : cases) {
    SCOPED_TRACE(c.density);
    ui::dpi = c.density;
    EXPECT_EQ(Str::icon_chips.markup(), picture("icon_currency_chip_micro", c.oneDp, c.micro));
    EXPECT_EQ(Str::ticket("golden", true), picture("icon_scratchersGold_big", c.minusOneDp, c.micro));
    EXPECT_EQ(Str::getCurrencyMediumIcon(MoneyType::COINS), picture("icon_currency_gold_medium", 0, c.medium));
    EXPECT_EQ(Str::getCurrencyBigIcon(MoneyType::CHIPS), picture("icon_currency_chip_big", 0, c.big));
    EXPECT_EQ(Str::getCurrencyHugeIcon(MoneyType::WEEKLY_CHIPS), picture("icon_currency_chipBlue_huge", 0, c.huge));
    EXPECT_EQ(Str::icon_single_stack.markup(), picture("icon_single_stack", 0, c.stack));
    EXPECT_EQ(
        Str::currencyValueForEvent(5, MoneyType::CHIPS),
        Str::font("5\u00A0" + picture("icon_currency_chip_medium", 0, c.event), "helveticaNeue_14_bold", 0xFAA81A));
    EXPECT_EQ(Str::icon_cards_offset(), c.cards);
    EXPECT_EQ(Str::getImageOffset("icon_currency_gold_huge"), c.huge);
    EXPECT_EQ(Str::getImageOffset("icon_currency_gold_big"), 0);
  }
}

TEST(Str, SmallIconsComeBeforeTheAmountAndLargeOnesAfter) {
  ui::dpi = 1;
  EXPECT_EQ(Str::price(1999, MoneyType::CHIPS),
            "<font name = 'helveticaNeue_12_bold' color = '16427034'>" + Str::icon_chips.markup() + "\u00A01K</font>");
  EXPECT_EQ(Str::respects(12345),
            Str::font(Str::icon_respect.markup() + "\u00A012,345", Fonts::FONT_12b, Fonts::COLOR_GREEN));
  EXPECT_EQ(Str::hugePrice(7, MoneyType::COINS), Str::font("7\u00A0" + Str::icon_coins_huge.markup(), Fonts::FONT_18b));
  EXPECT_EQ(Str::smallMoneyData({rt::make<MoneyData>("coins", 1), rt::make<MoneyData>("chips", 2)}),
            Str::coins(1) + " " + Str::chips(2) + " ");
}

TEST(Str, RejectsTypesWithoutAnIcon) {
  const auto message = [](auto call) -> std::string {
    try {
      call();
    } catch (const std::exception& error) {
      return error.what();
    }
    return "";
  };
  EXPECT_EQ(message([] { Str::price(1, 5); }), "unknown currency 5");
  EXPECT_EQ(message([] { Str::getCurrencyHugeIcon(0); }), "unknown currency 0");
  EXPECT_EQ(message([] { Str::ticket("paper", false); }), "unknown ticket type paper");
}

TEST(Str, WritesCards) {
  const std::vector<Card> cards = {Card("12-3"), Card("0-0")};
  EXPECT_EQ(Str::cards(cards), R"(<cards items="12-3;0-0" xOffset="4" yOffset="8"/>)");
  EXPECT_EQ(Str::cards(cards, {cards[0]}, {cards[1]}, 1, 2),
            R"(<cards items="12-3;0-0" combo="12-3" highlight="0-0" xOffset="1" yOffset="2"/>)");
}

TEST(Str, CutsNames) {
  const struct {
    const char* name;
    int max;
    int cut;
    const char* result;
  } cases[] = {{"Alexandra", 9, 0, "Alexandra"},     {"Alexandra", 5, 0, "Alexa.."}, {"Alexandra", 5, 2, "Ale.."},
               {"Bo Alexander", 8, 0, "Bo Alexa.."}, {"Marta Jones", 5, 0, "Marta"}, {"Marta Jones", 8, 0, "Marta"},
               {"Мария Ли", 6, 0, "Мария"},          {"ab😀cd", 3, 0, "ab.."}};
  for (const auto& c : cases) EXPECT_EQ(Str::truncName(c.name, c.max, c.cut), c.result) << c.name;
  EXPECT_EQ(Str::truncString("Tropical", 5), "Tr...");
  EXPECT_EQ(Str::truncString("Tropical", 8), "Tropical");
  EXPECT_EQ(Str::normalizeNameCase(" ANNA  mARIA "), "Anna maria");
  EXPECT_EQ(Str::normalizeNameCase("ÉLISE"), "Élise");
  EXPECT_EQ(Str::normalizeNameCase("  "), "  ");
}

}  // namespace poker
