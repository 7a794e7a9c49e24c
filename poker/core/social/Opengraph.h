#pragma once

#include "core/event/AnyEvent.h"
#include "core/shared/SharedInstance.h"
#include "poker/core/service/CoreServiceComponent.h"
#include "poker/core/social/PostCommand.h"

namespace poker {

class CollectionElementPrototypeData;
class CollectionItemsNotificationData;
class CollectionTradinNotificationData;
class GiftData;
class NotificationData;

// Something that the player did or got, for the open graph of his network. Without his permission it stays unsaid.
class OpengraphPost : public PostCommand {
  RT_CLASS(OpengraphPost, PostCommand)
 public:
  enum class Shared : bool { ByItself, Explicitly };  // by the player himself
  OpengraphPost(const std::string& ident, const char* action, const rt::Value& object,
                Shared shared = Shared::ByItself);
  void publish(Done done = nullptr) override;

  static bool isAllowed();
};

// Tells the player's network what he has got from others, once he has taken its announcement. He is asked whether it
// may do so, more and more seldom. Only pages of Facebook know such actions.
class Opengraph : public CoreServiceComponent {
  RT_CLASS(Opengraph, CoreServiceComponent)
 public:
  using Posts = std::vector<PostRef>;
  Posts makeNotificationPost(const NotificationData& notification);
  Posts winHand(int32_t combination, double chips) const;  // nothing without a combination

 protected:
  void initialize_() override;

 private:
  Posts piecesReceived(const CollectionItemsNotificationData& pieces) const;
  PostRef pieceTraded(const CollectionTradinNotificationData& trade);
  PostRef giftReceived(const GiftData& gift) const;
  PostRef respectReceived(const NotificationData& respects) const;

  void onTaken(const NotificationData& notification);
  void ask(Posts posts);
  void onAnswer();

  rt::Ref<core::SharedInstance> shared_;  // trades that the network knows
  rt::Ref<core::SharedInstance> asked_;   // null once this run needn't ask any more
  Posts awaiting_;                        // his answer
};

}  // namespace poker
