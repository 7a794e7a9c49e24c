#include "poker/data/UniverseData.h"
#include "poker/data/money/MoneyType.h"
#include "poker/data/room/RoomPrototypeType.h"
#include "poker/data/user/UserCollectionData.h"
#include "poker/mobile/I.h"
#include "poker/mobile/controls/avatar/AvatarLevel.h"
#include "poker/mobile/controls/buttons/DropList.h"
#include "poker/mobile/controls/buttons/LeverRadioSwitch.h"
#include "poker/mobile/controls/buttons/NotifyIndicator.h"
#include "poker/mobile/controls/buttons/ToggleSwitch.h"
#include "poker/mobile/controls/callouts/BottomCallout.h"
#include "poker/mobile/controls/callouts/RightCallout.h"
#include "poker/mobile/controls/callouts/TextCallout.h"
#include "poker/mobile/controls/counters/CounterView.h"
#include "poker/mobile/controls/counters/TimerCounterView.h"
#include "poker/mobile/controls/lists/GlassRenderer.h"
#include "poker/mobile/controls/pictures/CupImage.h"
#include "poker/mobile/controls/pictures/CurrencyOfferMoneyIcon.h"
#include "poker/mobile/controls/pictures/GiftIcon.h"
#include "poker/mobile/controls/pictures/LoadingClip.h"
#include "poker/mobile/controls/popups/NotifyTextPopup.h"
#include "poker/mobile/controls/popups/RadioTabPopup.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/table/CombinationPopup.h"
#include "poker/mobile/table/gestures/DottedPageIndicator.h"
#include "poker/mobile/table/scene/RadialProgressBar.h"
#include "poker/mobile/theme/Fonts.h"
#include "runtime/Json.h"
#include "tools/gallery/Game.h"
#include "tools/gallery/Pages.h"
#include "ui/controls/List.h"
#include "ui/controls/PopupNavigator.h"
#include "ui/scene/Scene.h"

namespace {

using namespace ui;
using namespace poker;

rt::Ref<Node> caption(int left, int top, const char* text) {
  return Group::ui<Label>({.left = left, .top = top}).font(Fonts::FONT_11, 0x8FA2C8).set(&Label::setText, text);
}

// ---- What is set and chosen

rt::Ref<ToggleSwitch> toggle(int left, int top, bool isOn, bool isDisabled = false) {
  rt::Ref<ToggleSwitch> made = Group::ui<ToggleSwitch>({.left = left, .top = top});
  made->useAnimation = false;
  made->setSelected(isOn);
  made->setDisabled(isDisabled);
  return made;
}

rt::Ref<LeverRadioSwitch> lever(int left, int top, std::vector<LeverRadioItem> items, int selected) {
  rt::Ref<LeverRadioSwitch> made = Group::ui<LeverRadioSwitch>({.left = left, .top = top, .width = 110, .height = 120});
  made->setDataProvider(std::move(items));
  made->setSelectedItemIndex(selected);
  return made;
}

rt::Ref<DropList> dropList(int left, int top) {
  rt::Ref<DropList> made = Group::ui<DropList>({.left = left, .top = top, .width = 150});
  made->setDataProvider(
      rt::make<ListCollection>(std::vector{"All tables", "Texas Hold'em", "Omaha", "Short deck", "Five card draw"}));
  return made;
}

rt::Ref<TextCallout> callout(int left, int top, TextCallout::Side side, const rt::Ref<SubTexture>& arrow) {
  rt::Ref<TextCallout> made = Group::ui<TextCallout>({.left = left, .top = top});
  made->setBackgroundTexture(I::assets->panel_popupGestureGray());
  made->setAnchorTexture(arrow);
  made->setTextFormat(rt::make<ZeltoTextFormat>(Fonts::FONT_13b));
  made->setText("Double tap");
  made->setType(side);
  made->setInvertTopAnchor(false);
  return made;
}

rt::Ref<TimerCounterView> timeLeft(int left, int top, int hours) {
  rt::Ref<TimerCounterView> made = Group::ui<TimerCounterView>({.left = left, .top = top, .width = 90, .height = 24});
  made->update(hours, 43, 20);
  return made;
}

void choices(Group& page) {
  const Assets& assets = *I::assets;
  auto hands = rt::make<CounterView>(8);
  hands->setValue(82'214);
  page.add({
      caption(12, 8, "Switches"),
      toggle(12, 24, false),
      toggle(100, 24, true),
      toggle(188, 24, true, true),
      caption(12, 64, "Levers"),
      lever(12, 84, {{"Cards", ""}, {"Chips", ""}}, 0),
      lever(120, 84, {{"Slow", ""}, {"Usual", ""}, {"Fast", ""}}, 1),
      caption(12, 216, "A drop list"),
      dropList(12, 234),
      caption(280, 8, "Callouts"),
      callout(290, 28, TextCallout::BOTTOM, assets.panel_popupGestureGray_anchorDown()),
      callout(290, 74, TextCallout::TOP, assets.panel_popupGestureGray_anchorTop()),
      callout(390, 28, TextCallout::LEFT, assets.panel_popupGestureGray_anchorSide()),
      callout(390, 74, TextCallout::RIGHT, assets.panel_popupGestureGray_anchorSide()),
      caption(280, 120, "Badges, dots, the best hand"),
      Group::ui<NotifyIndicator>({.left = 290, .top = 140}).set(&NotifyIndicator::setCount, 3),
      Group::ui<NotifyIndicator>({.left = 320, .top = 140})
          .set(&NotifyIndicator::setSquare, true)
          .set(&NotifyIndicator::setCount, 12),
      Group::ui<DottedPageIndicator>({.left = 360, .top = 144})
          .set(&PageIndicatorBase::setMax, 4)
          .set(&PageIndicatorBase::setCurrent, 1),
      Group::ui<CombinationPopup>({.left = 290, .top = 172}).set(&CombinationPopup::setCombination, "Pair of aces"),
      caption(280, 216, "Counters"),
      timeLeft(290, 234, 16),
      timeLeft(388, 234, 49),
      Group::ui(std::move(hands), {.left = 290, .top = 266}),
  });
}

// ---- Players and pictures

rt::Ref<PokerUser> player() {
  static rt::Ref<UniverseData> universe = rt::make<UniverseData>();
  return universe->people()->createUser(rt::readJson(R"({"id": "anna", "name": "Anna", "experience": 5400})").value);
}

rt::Ref<CupImage> cup(int left, int top, int type, bool isWon) {
  rt::Ref<CupImage> made = Group::ui<CupImage>({.left = left, .top = top});
  made->setTournamentType(type);
  made->setWin(isWon);
  return made;
}

rt::Ref<CurrencyOfferMoneyIcon> offer(int left, int top, int currency, double amount, bool isBonus) {
  rt::Ref<CurrencyOfferMoneyIcon> made = Group::ui<CurrencyOfferMoneyIcon>({.left = left, .top = top});
  made->setMoney(rt::make<MoneyData>(currency, amount));
  made->setIsBonus(isBonus);
  return made;
}

void pictures(Group& page) {
  rt::Ref<PokerUser> anna = player();
  auto turn = rt::make<RadialProgressBar>();
  turn->place({.left = 120, .top = 222, .width = 66, .height = 90});
  turn->play(3);
  page.add({
      caption(12, 8, "Players"),
      Group::ui<BaseAvatar>({.left = 12, .top = 26}).set(&BaseAvatar::setUser, anna),
      Group::ui<AvatarLevel>({.left = 80, .top = 26}).set(&AvatarLevel::setUser, anna),
      Group::ui<AvatarLevel>({.left = 148, .top = 26}).set(&AvatarLevel::setUser, anna).set(&AvatarLevel::mute, true),
      Group::ui<InviteAvatar>({.left = 216, .top = 26}).set(&InviteAvatar::setUser, anna),
      Group::ui<ProfileAvatarContainer>({.left = 12, .top = 96}).set(&ProfileAvatarContainer::setUser, anna),
      Group::ui<LevelBarWidget>({.left = 108, .top = 96}).set(&LevelBarWidget::setUser, anna),

      caption(12, 204, "Waiting, and time to think"),
      Group::ui<RotatedLoadAnimationClip>({.left = 20, .top = 226}),
      Group::ui<RotatedExchangeClip>({.left = 70, .top = 226}),
      turn,

      caption(290, 8, "Cups"),
      cup(290, 26, RoomPrototypeType::SITNGO, true),
      cup(380, 26, RoomPrototypeType::WEEK, false),
      Group::ui<GiftIcon>({.left = 210, .top = 96}),
      caption(290, 130, "Offers"),
      offer(290, 150, MoneyType::CHIPS, 150000, false),
      offer(396, 166, MoneyType::COINS, 20, true),
  });
}

// ---- Popups

class GlassRow : public GlassRenderer {
  RT_CLASS(GlassRow, GlassRenderer)
 private:
  void assemble() override {
    GlassRenderer::assemble();
    place({.height = 40, .wide = 100});
    add({ui(label_, {.left = 14, .centerY = 0}).font(Fonts::FONT_13)});
  }
  void commitData() override { label_->setText(data().toText()); }

  rt::Ref<Label> label_;
};

class Rules : public RadioTabPopup {
  RT_CLASS(Rules, RadioTabPopup)
 private:
  void assemble() override {
    RadioTabPopup::assemble();
    Screens screens;
    for (const char* name : {"hands", "blinds", "prizes"}) {
      rt::Ref<List> list = ui<List>({.wide = 100, .high = 100});
      list->setItemRendererType(&GlassRow::classOf());
      list->setItemHeightDp(40);
      list->setDataProvider(rt::make<ListCollection>(std::vector{"Royal flush", "Straight flush", "Four of a kind"}));
      screens.push_back(rt::make<ScreenNavigatorItem>(name, list));
    }
    setScreens(screens);
    setTitle("Rules");
  }
};

void notice(Group& /*page*/) {
  ZeltoUI::instance->scene()->notifyNavigator()->showNotify(rt::make<NotifyTextPopup>("Anna has joined your table"));
}

void window(Group& /*page*/) { ZeltoUI::instance->scene()->popups()->showPopup(rt::make<Rules>()); }

}  // namespace

// The controls that only the game has.
void gallery::controls(Gallery& gallery) {
  openGamePage(gallery);
  showParts(gallery, 4, [](Group& group, int part) {
    constexpr void (*PARTS[])(Group&) = {choices, pictures, window, notice};
    PARTS[part](group);
  });
}
