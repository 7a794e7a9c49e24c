#pragma once

#include <set>

#include "core/utils/Changes.h"
#include "core/xclient/plugins/XOnlineStateEvent.h"
#include "poker/core/service/CoreServiceComponent.h"

namespace core {
class DataEvent;
}

namespace poker {

class AutoBuddies;
class BuddyCollectionData;
class BuddyDataEvent;
class BuddyNotificationData;
class BuddyRequestNotificationData;
class BuddyUserData;
class Callback;
class ErrorHandlerEvent;

// Keeps the buddies in step with the game servers: it sends what the player wants of them, hears what they answer, and
// tells where each of them is.
//
// A wish shows at once. Where the server refuses it or never answers, the list goes back to what it was, unless the
// other one has ended it meanwhile: an answer may be older than the news.
class Buddies_ : public CoreServiceComponent {
  RT_CLASS(Buddies_, CoreServiceComponent)
 public:
  AutoBuddies* auto_() const;                    // makes friends by itself
  void learnRequest(const std::string& userID);  // whom a gift has asked to be a friend

 protected:
  void assemble() override;
  void initialize_() override;
  void initializeOnConnectionEstablised_() override;

  BuddyCollectionData& buddies() const;
  void markOSReady();
  virtual void onRequested() {}  // somebody has been asked, and has yet to answer

 private:
  // ---- What the player wants

  void onAdd(BuddyDataEvent& event);
  void onRemove(BuddyDataEvent& event);
  void onConfirm(BuddyDataEvent& event);
  void onDecline(BuddyDataEvent& event);

  void onAsked(const rt::Ref<BuddyUserData>& buddy, const Callback& answer);
  void onRemoved(const rt::Ref<BuddyUserData>& buddy, int32_t former, const Callback& answer);
  void onConfirmed(const std::string& notificationID, const Callback& answer);

  // Whoever asked hears of the end after `onEnd`, and of an error after the collection has announced it.
  using OnEnd = std::function<void(const Callback& answer)>;
  void send(const char* path, const char* field, const std::string& value, const BuddyDataEvent& wish,
            OnEnd onEnd = nullptr);
  void refuse(const BuddyDataEvent& wish, const char* code);
  void announceConfirmed(const Callback& answer);

  // ---- What the servers tell

  void onAnswer(const BuddyNotificationData& answer);
  template <int32_t STATE>
  void onError(ErrorHandlerEvent& event);
  void onPresence(core::XOnlineStateEvent& event);
  void onAdded(core::DataEvent& event);
  void onLinkRemoved(core::XOnlineStateEvent& event);
  void forgetAgreement(const std::string& userID);

  rt::Ref<BuddyUserData> setState(const std::string& userID, int32_t state);

  std::set<std::string> answered_;  // requests to the player whose confirmation is on its way
  core::Changes ends_;              // of friendships and requests, by user
};

}  // namespace poker
