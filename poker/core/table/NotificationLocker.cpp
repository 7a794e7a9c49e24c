#include "poker/core/table/NotificationLocker.h"

#include "poker/core/table/GameModel.h"
#include "poker/data/UniverseData.h"
#include "poker/data/notification/NotificationCollectionData.h"
#include "poker/events/GameTableEvent.h"

namespace poker {
namespace {

using Type = NotificationDataType;

const NotificationCollectionData::Types& heldTypes() {
  static const NotificationCollectionData::Types types{
      Type::NOTIFICATION_DAILY_BONUS,
      Type::NOTIFICATION_ACHIEVE_APPFRIENDS,
      Type::NOTIFICATION_ACHIEVE_CHIPS,
      Type::NOTIFICATION_ACHIEVE_CHIPS_WIN,
      Type::NOTIFICATION_ACHIEVE_LEVEL,
      Type::NOTIFICATION_ACHIEVE_MATCHES,
      Type::NOTIFICATION_ACHIEVE_MATCHES_WIN,
      Type::NOTIFICATION_ACHIEVE_TOUR_SITNGO_MATCHES,
      Type::NOTIFICATION_ACHIEVE_TOUR_SITNGO_WINS,
      Type::NOTIFICATION_ACHIEVE_TOUR_WEEKLY_MATCHES,
      Type::NOTIFICATION_ACHIEVE_TOUR_WEEKLY_WINS,
      Type::NOTIFICATION_ACHIEVE_COMBO_WINS,
      Type::NOTIFICATION_ACHIEVE_TWOPAIRS_WINS,
      Type::NOTIFICATION_ACHIEVE_SET_WINS,
      Type::NOTIFICATION_ACHIEVE_STRAIGHT_WINS,
      Type::NOTIFICATION_ACHIEVE_FLASH_WINS,
      Type::NOTIFICATION_ACHIEVE_FULLHOUSE_WINS,
      Type::NOTIFICATION_ACHIEVE_QUAD_WINS,
      Type::NOTIFICATION_ACHIEVE_STRAIGHT_FLASH_WINS,
      Type::NOTIFICATION_ACHIEVE_ROYAL_FLASH_WINS,
      Type::NOTIFICATION_ACHIEVE_SHOOT_COUNT,
      Type::NOTIFICATION_ACHIEVE_SHOOT_WINS,
      Type::NOTIFICATION_BONUS_INVITE,
      Type::NOTIFICATION_BALANCE_MODIFY,
      Type::NOTIFICATION_WK_RESULT,
      Type::NOTIFICATION_COLLECTION_ITEM_GIVEN,
      Type::NOTIFICATION_COLLECTION_ITEM_TRADED,
      Type::NOTIFICATION_FILLUP_RECEIVED,
      Type::NOTIFICATION_ACHIEVE_COINS_GIFTED,
      Type::NOTIFICATION_NPAYMENT_COUPON_RECEIVED,
      Type::NOTIFICATION_NPAYMENT_COUPON_EXPIRED,
      Type::NOTIFICATION_NPAYMENT_COUPON_BONUS,
      Type::NOTIFICATION_VIP_STARTED,
      Type::NOTIFICATION_VIP_EXPIRED,
      Type::NOTIFICATION_PRIVATE_CHAT_INVITE,
      Type::NOTIFICATION_BUDDY_REQUEST,
      Type::NOTIFICATION_BUDDY_REQUEST_CONFIRMED,
      Type::NOTIFICATION_BUDDY_REQUEST_DECLINED,
      Type::NOTIFICATION_BONUS_URL_SUCCESS,
      Type::NOTIFICATION_BONUS_URL_FAILED,
      Type::NOTIFICATION_DEFAULT_MESSAGE,
      Type::NOTIFICATION_OFFER_PACKS,
      Type::NOTIFICATION_OFFER_LOST_CHIPS,
      Type::NOTIFICATION_MOBILE_ENGAGEMENT,
      Type::NOTIFICATION_SHOOTOUT_CANCEL,
      Type::NOTIFICATION_SUPERSONIC_OFFER,
      Type::NOTIFICATION_OFFER_COMPLETE,
      Type::LOCAL_MILESTONE_HAND_EVENT,
      Type::LOCAL_MILESTONE_HAND_POPUP,
      Type::NOTIFICATION_SPECIAL_ACHIEVEMENT,
  };
  return types;
}

}  // namespace

void NotificationLocker::initialize_() {
  CoreServiceGameComponent::initialize_();
  bag.listen(&proxy(), GameTableEvent::GAME_STARTED, this, &NotificationLocker::onGameStarted);
  bag.listen(&proxy(), GameTableEvent::GAME_ENDED, this, &NotificationLocker::onGameEnded);
  bag.listen(&proxy(), GameTableEvent::ME_STOOD_UP, this, &NotificationLocker::releaseAll);
  bag.listen(&proxy(), GameMoveEvent::MOVE_STARTED, this, &NotificationLocker::onMoveStarted);
  bag.listen(&proxy(), GameMoveEvent::MOVE_FINISHED, this, &NotificationLocker::onMoveFinished);
}

void NotificationLocker::destroy_() {
  onGameEnded();
  CoreServiceGameComponent::destroy_();
}

void NotificationLocker::onGameStarted() {
  if (isInHand()) universe()->notifications()->addLock(heldTypes());
}

void NotificationLocker::onGameEnded() {
  releaseAll();
  holdInvitations(false);
}

void NotificationLocker::onMoveStarted() {
  if (isInHand()) holdInvitations(true);
}

void NotificationLocker::releaseAll() { universe()->notifications()->removeLock(heldTypes()); }

void NotificationLocker::holdInvitations(bool isOn) {
  if (std::exchange(invitationsHeld_, isOn) == isOn) return;
  const NotificationCollectionData::Types types{Type::NOTIFICATION_TABLE_INVITATION};
  isOn ? universe()->notifications()->addLock(types) : universe()->notifications()->removeLock(types);
}

bool NotificationLocker::isInHand() const { return me() && me()->isPlayerInGame(); }

}  // namespace poker
