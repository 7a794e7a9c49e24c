#include "poker/mobile/promotions/RewardPopups.h"

#include "core/event/DataEvent.h"
#include "poker/data/UniverseData.h"
#include "poker/data/notification/HandRewardNotificationData.h"
#include "poker/data/notification/NotificationCollectionData.h"
#include "poker/data/notification/OfferNotificationData.h"
#include "poker/data/offer/OfferData.h"
#include "poker/data/payment/PokerPaymentProduct.h"
#include "poker/mobile/I.h"
#include "poker/mobile/PopupRouter.h"
#include "poker/mobile/show/Promotions.h"
#include "ui/controls/PopupNavigator.h"
#include "ui/core/ZeltoUI.h"
#include "ui/scene/Scene.h"

namespace poker {

void RewardPopups::construct() {
  NotificationCollectionData* news = UniverseData::current()->notifications();
  bag_.listen(news, core::DataEvent::ADDED, this, &RewardPopups::onAdded);
  bag_.listen(ui::ZeltoUI::instance->scene()->popups(), ui::PopupNavigatorEvent::POPUP_CLOSED, this,
              &RewardPopups::showNext);
  for (const auto& one : news->children()) take(rt::Ref(dynamic_cast<NotificationData*>(one.get())));
}

void RewardPopups::onAdded(core::DataEvent& event) { take(rt::Ref(dynamic_cast<NotificationData*>(event.target()))); }

void RewardPopups::take(const rt::Ref<NotificationData>& news) {
  const auto* offer = dynamic_cast<const OfferNotificationData*>(news.get());
  const auto* reward = dynamic_cast<const HandRewardNotificationData*>(news.get());
  if (!(offer && offer->typeCompleted()) && !(reward && reward->needApply())) return;
  waiting_.push_back(news);
  bag_.after(1, [this] { showNext(); });  // when everybody has heard of it
}

void RewardPopups::showNext() {
  std::erase_if(waiting_, [](const auto& news) { return !news->parent(); });  // gone meanwhile
  if (waiting_.empty() || !I::view || ui::ZeltoUI::instance->scene()->popups()->hasPopups()) return;
  const rt::Ref<NotificationData> news = waiting_.front();
  auto* offer = dynamic_cast<OfferNotificationData*>(news.get());
  const bool isShown =
      offer ? I::view->show(ShowOfferComplete{rt::Ref(offer->offer())})
            : I::view->show(ShowAnnyversaryHandWin{rt::Ref(static_cast<HandRewardNotificationData*>(news.get()))});
  if (isShown) std::erase(waiting_, news);
}

}  // namespace poker
