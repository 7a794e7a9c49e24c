#include "poker/mobile/promotions/AnnouncedPopups.h"

#include <functional>

#include "core/event/DataEvent.h"
#include "poker/core/service/Service.h"
#include "poker/core/table/Game.h"
#include "poker/core/table/GameModel.h"
#include "poker/data/UniverseData.h"
#include "poker/data/client/GameClientData.h"
#include "poker/data/notification/HandRewardNotificationData.h"
#include "poker/data/notification/NotificationCollectionData.h"
#include "poker/data/notification/OfferNotificationData.h"
#include "poker/data/notification/SystemMessageNotificationData.h"
#include "poker/data/notification/WKResultNotificationData.h"
#include "poker/data/offer/OfferData.h"
#include "poker/data/payment/PokerPaymentProduct.h"
#include "poker/data/table/TableData.h"
#include "poker/mobile/I.h"
#include "poker/mobile/ICurrentGame.h"
#include "poker/mobile/PopupRouter.h"
#include "poker/mobile/show/Popups.h"
#include "poker/mobile/show/Promotions.h"
#include "poker/mobile/show/Social.h"
#include "poker/mobile/show/Tables.h"
#include "ui/controls/PopupNavigator.h"
#include "ui/core/ZeltoUI.h"
#include "ui/scene/Scene.h"

namespace poker {
namespace {

constexpr int32_t INVITATION_TO_TABLE = NotificationDataType::NOTIFICATION_TABLE_INVITATION;
constexpr int64_t PAUSE = 60000;  // ms from one to the next

// Then it is his turn at any moment.
bool isInHand() {
  const Game& game = *Service::core().game();
  const rt::Ref<GameClientData> me = game.opened() ? game.model().me() : nullptr;
  return me && me->isPlayerInGame() && !me->folded && Service::core().table()->round != 0;
}

// Opens the popup about an announcement; empty for one that has none.
std::function<bool()> opener(const rt::Ref<NotificationData>& news) {
  if (auto* offer = dynamic_cast<OfferNotificationData*>(news.get()); offer && offer->typeCompleted()) {
    return [offer] { return I::view->show(ShowOfferComplete{rt::Ref(offer->offer())}); };
  }
  if (auto* reward = dynamic_cast<HandRewardNotificationData*>(news.get()); reward && reward->needApply()) {
    return [reward] { return I::view->show(ShowAnnyversaryHandWin{rt::Ref(reward)}); };
  }
  if (auto* result = dynamic_cast<WKResultNotificationData*>(news.get())) {
    return [result] { return I::view->show(ShowWKResult{rt::Ref(result)}); };
  }
  if (news->type() == INVITATION_TO_TABLE) {
    return [invitation = news.get()] { return I::view->show(ShowTableInviteNotify{rt::Ref(invitation)}); };
  }
  auto* message = dynamic_cast<SystemMessageNotificationData*>(news.get());
  if (message && !message->title().empty() && message->enviroment().isValid()) {
    return [message] { return I::view->show(ShowSystemMessage{rt::Ref(message)}); };
  }
  return {};
}

}  // namespace

void AnnouncedPopups::construct() {
  NotificationCollectionData* news = UniverseData::current()->notifications();
  bag_.listen(news, core::DataEvent::ADDED, this, &AnnouncedPopups::onAdded);
  bag_.listen(ui::ZeltoUI::instance->scene()->popups(), ui::PopupNavigatorEvent::POPUP_CLOSED, this,
              &AnnouncedPopups::showNext);
  bag_.listen(&Service::core(), ICurrentGame::LESSON_SHOWN, this, &AnnouncedPopups::onLesson);
  for (const auto& one : news->children()) take(rt::Ref(dynamic_cast<NotificationData*>(one.get())));
}

void AnnouncedPopups::onAdded(core::DataEvent& event) {
  take(rt::Ref(dynamic_cast<NotificationData*>(event.target())));
}

void AnnouncedPopups::take(const rt::Ref<NotificationData>& news) {
  if (!news || !opener(news)) return;  // parts of an announcement are added, too
  waiting_.push_back(news);
  bag_.after(1, [this] { showNext(); });  // when everybody has heard of it
}

void AnnouncedPopups::onLesson() { shownAt_ = rt::Loop::get().now(); }

void AnnouncedPopups::showNext() {
  later_.stop();
  std::erase_if(waiting_, [](const auto& news) { return !news->parent(); });  // gone meanwhile
  if (!I::view || waiting_.empty()) return;
  constexpr double SOON = 500;
  if (isInHand()) return later_.set(SOON, this, &AnnouncedPopups::showNext);
  // A friend doesn't wait for long: his invitation opens at once, and above what is there.
  const bool isOpen = ui::ZeltoUI::instance->scene()->popups()->hasPopups();
  const int64_t pause = shownAt_ ? *shownAt_ + PAUSE - rt::Loop::get().now() : 0;
  const auto next = std::ranges::find_if(
      waiting_, [&](const auto& one) { return (!isOpen && pause <= 0) || one->type() == INVITATION_TO_TABLE; });
  if (next == waiting_.end()) {
    if (!isOpen) later_.set(static_cast<double>(pause), this, &AnnouncedPopups::showNext);
    return;
  }
  const rt::Ref<NotificationData> news = *next;
  if (!opener(news)()) return;
  std::erase(waiting_, news);
  shownAt_ = rt::Loop::get().now();
}

}  // namespace poker
