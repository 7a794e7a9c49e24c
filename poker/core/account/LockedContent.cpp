#include "poker/core/account/LockedContent.h"

#include "core/social/Social.h"
#include "core/social/loader/ServerReply.h"
#include "core/utils/Console.h"
#include "poker/core/service/Service.h"
#include "poker/data/config/CoreConfig.h"
#include "poker/data/gift/GiftPrototypeData.h"
#include "poker/data/room/RoomData.h"
#include "poker/data/room/RoomPrototypeData.h"

namespace poker {

bool LockedContent::isPurchased(const rt::Object* item) {
  if (const auto* gift = dynamic_cast<const GiftPrototypeData*>(item)) {
    return CoreConfig::isPurchased(UserPaidContent::TYPE_GIFT, gift->id());
  }
  const auto* room = dynamic_cast<const RoomData*>(item);
  const auto* group = room ? room->proto() : dynamic_cast<const RoomPrototypeData*>(item);
  return group && CoreConfig::isPurchased(UserPaidContent::TYPE_ROOMGROUP, group->id());
}

void LockedContent::initialize_() {
  CoreServiceComponent::initialize_();
  bag.listen(&core(), REQUEST_BUY, this, &LockedContent::onRequest);
}

void LockedContent::onRequest(core::AnyEvent& event) {
  const core::In wanted(event.data);
  const auto fields = rt::map({{"type", wanted.get("type", 0)}, {"object", wanted.get("object", "")}});
  const auto loader = social::Social().load("/paidcontent/buy", fields);
  social::onReply(*loader, bag.whileFull([this, fields](const social::ServerReply& reply) {
    const core::In answer(reply.data);
    if (reply && answer.get("ok", false)) {
      const UserPaidContent content(answer["paid_content"]);
      CoreConfig::addPaidContent(content);
      core().event(USER_PAID_CONTENT_BOUGHT, answer["paid_content"].value());
      return;
    }
    core().event(USER_PAID_CONTENT_FAILED, rt::Value(fields));
    if (!reply.error.empty()) core::Console::catchError("LockedContent.error: " + reply.error);
  }));
}

}  // namespace poker
