#include "poker/mobile/social/EventRendererKinds.h"

#include "core/l10n/Locale.h"
#include "poker/core/account/Buy_.h"
#include "poker/core/service/Service.h"
#include "poker/core/stats/Stats_.h"
#include "poker/data/collection/CollectionPrototypeData.h"
#include "poker/data/gift/GiftPrototypeData.h"
#include "poker/data/money/UserMoneyData.h"
#include "poker/data/notification/CollectionNotificationData.h"
#include "poker/data/notification/EventCenterData.h"
#include "poker/data/notification/FillupNotificationData.h"
#include "poker/data/notification/GiftNotificationData.h"
#include "poker/mobile/I.h"
#include "poker/mobile/PopupRouter.h"
#include "poker/mobile/controls/events/EventRendererHelper.h"
#include "poker/mobile/controls/pictures/CollectionIcon.h"
#include "poker/mobile/controls/pictures/GiftCounter.h"
#include "poker/mobile/controls/pictures/GiftIcon.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/show/Bank.h"
#include "poker/mobile/show/Profile.h"
#include "poker/mobile/show/Social.h"
#include "poker/mobile/theme/ComponentNames.h"
#include "poker/mobile/theme/Str.h"
#include "ui/controls/List.h"

using core::getLocale;

namespace poker {
namespace {

using Helper = EventRendererHelper;
using Names = ComponentNames;

constexpr int32_t SHORT_NAME = 16;

}  // namespace

// ---- Gifts

void EventRendererReceiveGift::assemble() {
  using ui::List;
  EventRendererActivityBase::assemble();
  picture()->add({ui(icon_).click(this, &EventRendererReceiveGift::openGift), ui(counter_)});
  icon_->setStatName("gift_watch");
  icon_->setLayers(List::BACK_LAYER_1, List::BACK_LAYER_2);
  counter_->setLayers(List::BACK_LAYER_3, List::TEXT_LAYER);
}

void EventRendererReceiveGift::update() {
  const auto* notice = dynamic_cast<const GiftNotificationData*>(notification().get());
  const rt::Ref<GiftData> gift = notice ? notice->gift() : nullptr;
  if (!gift) return;
  icon_->setGift(gift->proto());
  counter_->setData(*gift);
  counter_->setVisible(gift->count() > 1);
  const rt::Ref<PokerUser> giver = notification()->from();
  const std::string name = Helper::nameOf(giver.get(), SHORT_NAME);
  const bool isKnown = giver && gift->isNameAcessible();
  if (gift->proto() && !gift->proto()->predefinedTextIdent().empty()) {
    setText(gift->message());
  } else if (giver && (gift->forAll() || isKnown)) {
    const char* key = gift->forAll() ? core::textKey("event.gift.for_all") : core::textKey("event_gift_chips_text_2");
    setText(name + " " + getLocale(key, giver->sex()) + "<br>" + Helper::giftName(*gift));
  } else {
    setText(getLocale("event_gift_anonymous", Helper::sexOf(giver.get()), Helper::giftName(*gift)));
  }
  if (!isKnown) return showButtons({});
  showButtons({{Names::BUTTON_GREY_ICON, I::assets->icon_button_viewProfile(), "profile_watch"},
               {Names::BUTTON_BLUE_ICON, I::assets->icon_button_giftReturn(), "reply_gift"}});
}

void EventRendererReceiveGift::openGift() {
  const auto* notice = dynamic_cast<const GiftNotificationData*>(notification().get());
  if (notice && notice->gift()) I::view->show(ShowGift{.gift = notice->gift()});
}

void EventRendererReceiveGift::onLeftButton() { I::view->show(ShowProfile{.user = notification()->from()}); }

void EventRendererReceiveGift::onRightButton() {
  I::view->show(ShowChooseGift{.user = notification()->from(), .closeAfterSend = true, .alwaysNotify = true});
}

// ---- Money

void EventRendererFillup::update() {
  const auto* fillup = dynamic_cast<const FillupNotificationData*>(notification().get());
  if (!fillup) return;
  const rt::Ref<PokerUser> giver = fillup->from();
  setAvatar(giver);
  setText(Helper::fillupText(*fillup, Helper::nameOf(giver.get()), Helper::amounts(fillup->moneyData()),
                             Helper::Length::Full));
  if (!giver) return showButtons({});
  const bool canGive = Service::core().buy()->canGiftCurrency();
  showButtons({{canGive ? Names::BUTTON_BLUE_ICON : Names::BUTTON_GREY_ICON, I::assets->icon_button_giftReturn(),
                "reply_gold"}});
}

void EventRendererFillup::onRightButton() {
  if (Service::core().buy()->canGiftCurrency()) {
    I::view->show(ShowBank{.user = notification()->from()});
  } else {
    I::view->showNotify(getLocale("gift.currency.low_paid"));
  }
}

void EventRendererInviteBonus::update() {
  const rt::Ref<PokerUser> guest = notification()->from();
  setAvatar(guest);
  setText(getLocale("notification.InviteSuccessful.text", Helper::nameOf(guest.get()), Helper::sexOf(guest.get()),
                    " " + Str::currencyValueForEvent(notification()->value(), MoneyType::CHIPS)));
  showButtons({});
}

// ---- Respects

void EventRendererRespectsPresent::update() {
  constexpr int32_t LONG_NAME = 30;
  const rt::Ref<PokerUser> giver = notification()->from();
  setAvatar(giver);
  setText(Helper::nameOf(giver.get(), LONG_NAME) + "<br>" +
          getLocale("event_gift_chips_text_2", Helper::sexOf(giver.get())) + "  " +
          Str::currencyValueForEvent(notification()->value(), MoneyType::RESPECTS));
  if (!giver) return showButtons({});
  showButtons({{Names::BUTTON_BLUE_ICON, I::assets->icon_button_respectReturn(), "reply_respect"}});
}

void EventRendererRespectsPresent::onRightButton() {
  if (Service::core().me()->money()->respects() > 0) {
    I::view->show(GiveRespect{.user = notification()->from()});
  } else {
    I::view->showRespectBank();
  }
}

// ---- Collections

void EventRendererCollectionItemTraded::assemble() {
  using ui::List;
  EventRendererActivityBase::assemble();
  picture()->add({ui(icon_).click(this, &EventRendererCollectionItemTraded::openPiece)});
  icon_->setStatName("collection_watch");
  icon_->setLayers({List::BACK_LAYER_1, List::BACK_LAYER_2, List::TEXT_LAYER, List::OVER_LAYER});
}

void EventRendererCollectionItemTraded::update() {
  const auto* trade = dynamic_cast<const CollectionTradinNotificationData*>(notification().get());
  if (!trade) return;
  if (trade->received()) icon_->setData(rt::Value(trade->received()));
  const rt::Ref<PokerUser> partner = trade->from();
  const CollectionPrototypeData* collection = trade->given() ? trade->given()->collection() : nullptr;
  setText(Helper::nameOf(partner.get(), SHORT_NAME) + " " +
          getLocale("event_collection_exchange_title", Helper::sexOf(partner.get())) + " " +
          getLocale("event_collection_tradein_text", collection ? collection->name() : ""));
  if (!partner) return showButtons({});
  showButtons({{Names::BUTTON_BLUE_ICON, I::assets->icon_button_viewProfile(), "profile_watch"}});
}

void EventRendererCollectionItemTraded::openPiece() {
  const auto* trade = dynamic_cast<const CollectionTradinNotificationData*>(notification().get());
  if (trade && trade->received()) I::view->show(ShowProfile{.tab = "collections", .data = trade->received()->id()});
}

void EventRendererCollectionItemTraded::onRightButton() { I::view->show(ShowProfile{.user = notification()->from()}); }

// ---- Buddies

void EventRendererBuddy::update() {
  const rt::Ref<PokerUser> asker = notification()->from();
  setAvatar(asker);
  setText(getLocale("buddy.event.text", Helper::nameOf(asker.get(), SHORT_NAME)));
  showButtons({{Names::BUTTON_GREY_ICON, I::assets->icon_button_trash(), "reply_buddy_refuse"},
               {Names::BUTTON_BLUE_ICON, I::assets->icon_button_thanks(), "reply_buddy_confirm"}});
}

void EventRendererBuddy::onRightButton() {
  const auto request = rt::Ref(dynamic_cast<BuddyRequestNotificationData*>(notification().get()));
  if (!request || !request->parent()) return;  // answered elsewhere
  const EventCenterData event(request);
  Service::core().stats()->factory().eventCenter("apply", &event)->send();
  request->request_confirm();
}

void EventRendererBuddy::refuse(NotificationData& notice) {
  const auto request = rt::Ref(dynamic_cast<BuddyRequestNotificationData*>(&notice));
  if (!request || !request->parent()) return;
  const EventCenterData event(request);
  Service::core().stats()->factory().eventCenter("delete", &event)->send();
  request->request_decline();
}

}  // namespace poker
