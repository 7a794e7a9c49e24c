#pragma once

#include <deque>
#include <functional>
#include <limits>
#include <optional>
#include <string>
#include <vector>

#include "core/social/base/Component.h"
#include "core/social/loader/APILoader.h"
#include "core/social/viral/ViralAction.h"
#include "core/social/viral/ViralEvent.h"
#include "core/social/viral/ViralFriendRequest.h"
#include "core/social/viral/ViralScores.h"

namespace social {

// Posts what the player wants to tell his network, and invites his friends. One request at a time is with the network;
// each ends in an event on the request itself and on `Social()`.
//
//   auto request = rt::make<ViralRequest>();
//   request->text = getLocale("invite.text");
//   request->listen(Viral::REQUEST_SUCCESS, this, &Invite::thank);
//   request->listen(Viral::REQUEST_UNSUCCESS, this, &Invite::tryAgain);
//   Social().viral->invite(request);
//
// This class has no channel that could publish. The networks' subclasses override the `publish…` hooks, call the base
// first and report how a request goes with `viralNotify`.
class Viral : public Component {
  RT_CLASS(Viral, Component)
 public:
  // The pending requests of friends that brought the player to this launch.
  explicit Viral(std::vector<std::string> activeFriendRequestIds = {})
      : activeIds_(std::move(activeFriendRequestIds)) {}

  // ---- Channels

  static constexpr const char* STREAM = "stream";                 // his own feed
  static constexpr const char* WALL = "wall";                     // somebody's wall, or his own
  static constexpr const char* FRIEND_REQUEST = "friendRequest";  // to some friends
  static constexpr const char* INVITE = "invite";
  static constexpr const char* ACTION = ViralAction::TYPE;
  static constexpr const char* ANY_REQUESTS = ViralRequest::ANY;

  // The one that a request would take; empty where none is open. A target decides with some networks.
  std::string getPublishChannel(ViralRequest& request) const;
  std::string getPublishChannel(std::vector<std::string> flow = {}, const std::string& targetUserID = {}) const;
  bool canPublish(const std::string& targetUserID = {}, const std::string& channel = {}) const;

  // ---- Posting. False where the network takes no such request, after `REQUEST_FAILED`.

  bool publish(const rt::Ref<ViralRequest>& request);
  virtual void invite(const rt::Ref<ViralRequest>& request);
  bool action(const rt::Ref<ViralAction>& request);
  bool scores(const rt::Ref<ViralScores>& request);
  virtual void call(const std::string& userID, const rt::Value& option = {});  // throws where there are no calls

  // ---- What becomes of it: `ViralEvent`s

  static constexpr const char* REQUEST_OPENED = "requestOpened";
  static constexpr const char* REQUEST_SUCCESS = "requestSuccess";
  static constexpr const char* REQUEST_CLOSED = "requestClosed";  // by the player
  static constexpr const char* REQUEST_FAILED = "requestFailed";
  static constexpr const char* REQUEST_AUTH_ERROR = "requestAuthError";
  static constexpr const char* REQUEST_UNSUCCESS = "requestUnsuccess";  // after each of the last three
  static constexpr const char* REQUEST_EVENTS[] = {REQUEST_OPENED, REQUEST_SUCCESS,    REQUEST_CLOSED,
                                                   REQUEST_FAILED, REQUEST_AUTH_ERROR, REQUEST_UNSUCCESS};
  static constexpr const char* CALL_ACCEPTED = "callAccepted";  // data: who was called
  static constexpr const char* CALL_REJECTED = "callRejected";

  // ---- What friends ask of the player. Nothing until it is loaded.

  static constexpr const char* FRIEND_REQUESTS_LOADED = "friendRequests_loaded";  // who takes them implements it
  std::optional<std::vector<rt::Ref<ViralFriendRequest>>> friendRequests;
  std::optional<std::vector<rt::Ref<ViralFriendRequest>>> activeFriendRequests;  // that brought him here
  virtual rt::Ref<APILoader> loadFriendRequests() { return nullptr; }  // started; an `IFriendRequestsAPILoader`
  void deleteFriendRequests(const std::vector<std::string>& ids);
  bool bringsReferral() const;  // the launch has its referral data from one of them, which is still to come
  void deleteAllActiveFriendRequests() { deleteAll(activeFriendRequests); }
  void deleteAllFriendRequests() { deleteAll(friendRequests); }

  // ---- Settings

  size_t fRequestsUsersMax = std::numeric_limits<int32_t>::max();  // friends that one request reaches
  using FriendCheck = std::function<bool(const std::string& userID)>;
  void setFriendCheckFunction(FriendCheck check) { friendCheckFunction = std::move(check); }
  void setAppFriendCheckFunction(FriendCheck check) { appFriendCheckFunction = std::move(check); }  // who plays, too

  void destroy() override;

 protected:
  void assemble() override;

  virtual std::vector<std::string> defaultFlow() const { return {STREAM, WALL, FRIEND_REQUEST}; }
  virtual bool canPublishFlow(const std::string& channel, const std::string& targetUserID) const;

  virtual void publishInvite(ViralRequest&) {}
  virtual void publishWall(ViralRequest&) {}
  virtual void publishStream(ViralRequest&) {}
  virtual void publishRequest(ViralRequest& request);
  virtual void publishAction(ViralAction&) {}
  virtual void publishScores(ViralScores&) {}
  virtual void doDeleteFriendRequests(const std::vector<std::string>&) {}

  // False where the network's dialogs can't open, after `REQUEST_FAILED`.
  bool requireDialogs(ViralRequest& request);

  // Without a request it is about the current one.
  void viralNotify(const char* outcome, std::optional<ViralResult> result = std::nullopt,
                   rt::Ref<ViralRequest> request = nullptr);

  rt::Ref<ViralRequest> currentRequest;  // which the network works on
  bool multiRequestSupported = false;    // others may wait behind it
  // Somebody else, whom the game's own check knows.
  bool isFriend(const std::string& userID) const;
  bool asksOnlyFriends = false;  // nobody else gets a request in this network
  FriendCheck friendCheckFunction;
  FriendCheck appFriendCheckFunction;

 private:
  using FriendRequests = std::optional<std::vector<rt::Ref<ViralFriendRequest>>>;

  void completeFlow(std::vector<std::string>& flow) const;
  std::string choose(const std::vector<std::string>& flow, const std::string& targetUserID) const;
  bool refuse(const rt::Ref<ViralRequest>& request, const std::string& why);

  bool isQueueing() const;
  void start(const rt::Ref<ViralRequest>& request);
  void serveHead();
  void prepare(ViralRequest& request);
  void onPrepared(core::AnyEvent& event);
  void onPrepareFailed(core::AnyEvent& event);
  void hand(ViralRequest& request);
  void onUnsuccess(ViralEvent& event);
  void onEnded(ViralEvent& event);

  void onFriendRequests(rt::Event& event);
  void onNoFriendRequests();
  void deleteAll(const FriendRequests& requests);

  std::vector<std::string> activeIds_;
  std::deque<rt::Ref<ViralRequest>> queue_;
  bool isOver_ = false;
};

}  // namespace social
