#include "poker/data/minigame/MysteryBoxData.h"

#include <algorithm>

#include "core/application/ApplicationInitializer.h"
#include "core/social/Social.h"
#include "core/social/viral/Viral.h"
#include "core/utils/ArrayUtils.h"
#include "poker/data/SI.h"
#include "poker/data/UniverseData.h"
#include "poker/data/notification/NotificationCollectionData.h"
#include "poker/data/proxy/HTTPCommand.h"
#include "poker/data/proxy/XProxyData.h"
#include "poker/events/MysteryBoxDataEvent.h"

namespace poker {

void MysteryBoxGatherCallBack::call_(const rt::Value& reply) {
  DataCallback::call_(reply);
  const UniverseData* universe = UniverseData::current();
  if (!universe) return;
  for (const std::string& sender : senders) universe->mysteryBox()->removeRequestsByUser(sender);
  const In in(reply);
  if (in.has("notification")) {
    universe->notifications()->addChild(UniverseData::factory().createNotification(in["notification"]));
  }
}

int64_t MysteryBoxData::SEND_TIMEOUT() {
  static const int64_t seconds = core::ApplicationInitializer::DEV() ? 60 : 3 * 3600;
  return seconds;
}

// ---- Received boxes

MysteryBoxData::IDs MysteryBoxData::senders() const {
  IDs ids;
  for (const auto& box : boxes_) {
    if (std::ranges::find(ids, box->from->id()) == ids.end()) ids.push_back(box->from->id());
  }
  return ids;
}

MysteryBoxData::IDs MysteryBoxData::getMysteryBoxUsers() {
  freeReceivers();
  IDs ids = senders();
  std::ranges::stable_partition(ids, [this](const std::string& id) { return !isLocked(id); });
  ids.resize(std::min(ids.size(), universe()->social().viral->fRequestsUsersMax));
  return ids;
}

bool MysteryBoxData::checkViralFriendRequest(const social::ViralFriendRequest* request) const {
  const rt::Map* data = request ? request->data.map() : nullptr;
  if (!data || !data->has("mystery") || !request->from || !request->to) return false;
  const std::string& player = universe()->godID();
  return request->from->id() != player && request->to->id() == player;
}

MysteryBoxData::Requests MysteryBoxData::addViralFriendRequests(const Requests& requests) {
  Requests others;
  for (const auto& request : requests) {
    if (!checkViralFriendRequest(request.get())) {
      others.push_back(request);
    } else if (std::ranges::find(boxes_, request->id, [](const auto& box) { return box->id; }) == boxes_.end()) {
      boxes_.push_back(request);
    }
  }
  return others;
}

void MysteryBoxData::removeRequestsByUser(const std::string& senderID) {
  std::erase_if(boxes_, [&](const auto& box) { return box->from->id() == senderID; });
}

rt::Ref<MysteryBoxGatherCallBack> MysteryBoxData::gatherChipsForMysteryBoxes(const IDs& senderIDs) {
  IDs ids;
  for (const std::string& sender : senderIDs) {
    for (const auto& box : boxes_) {
      if (box->from->id() == sender) ids.push_back(box->id);
    }
  }
  auto answer = rt::make<MysteryBoxGatherCallBack>(senderIDs);
  universe()->proxy()->call(HTTPCommand::MYSTERY_GET, rt::map({{"ids", core::ArrayUtils::join(ids)}}), answer);
  return answer;
}

// ---- Sent boxes

core::SharedInstance& MysteryBoxData::receivers() {
  if (!receivers_) receivers_ = SI("MysteryBox");
  return *receivers_;
}

bool MysteryBoxData::isLocked(const std::string& userID) {
  const rt::Value& sent = receivers().data()[userID];
  return !sent.isEmpty() && universe()->srvnow().epoch() <= rt::fromValue<int64_t>(sent) + SEND_TIMEOUT();
}

void MysteryBoxData::freeReceivers() {
  IDs free;
  for (const auto& receiver : receivers().data()) {
    if (!isLocked(receiver.key)) free.push_back(receiver.key);
  }
  if (free.empty()) return;
  for (const std::string& id : free) receivers().data().erase(id);
  saveReceivers();
}

void MysteryBoxData::saveReceivers() {
  receivers().flush();
  dispatch<MysteryBoxDataEvent>(MysteryBoxDataEvent::RECIEVERS_CHANGE);
}

MysteryBoxData::IDs MysteryBoxData::filterUsersForSending(const IDs& userIDs) {
  freeReceivers();
  IDs free;
  std::ranges::copy_if(userIDs, std::back_inserter(free), [this](const std::string& id) { return !isLocked(id); });
  return free;
}

MysteryBoxData::IDs MysteryBoxData::generateUsersForSending() {
  const IDs players = filterUsersForSending(universe()->appFriends());
  const IDs others = filterUsersForSending(universe()->irlFriends());
  IDs all;
  for (size_t i = 0; i < std::max(players.size(), others.size()); ++i) {
    if (i < players.size()) all.push_back(players[i]);
    if (i < others.size()) all.push_back(others[i]);
  }
  return all;
}

bool MysteryBoxData::haveUsersForSending() { return !generateUsersForSending().empty(); }

bool MysteryBoxData::checkValidReceiver(const std::string& userID) {
  const IDs& friends = universe()->friends();
  return !isLocked(userID) && std::ranges::find(friends, userID) != friends.end();
}

void MysteryBoxData::markReceiver(const IDs& userIDs) {
  for (const std::string& id : userIDs) receivers().data().set(id, universe()->srvnow().epoch());
  saveReceivers();
}

}  // namespace poker
