#include "poker/core/account/UserUpdate_.h"

#include <climits>

#include "core/social/Social.h"
#include "poker/core/account/UserAvatarNameCustomizer_.h"
#include "poker/core/service/CoreServiceComponentCollection.h"
#include "poker/core/service/Service.h"
#include "poker/data/UniverseData.h"
#include "poker/data/achievement/SpecialAchievementCollectionData.h"
#include "poker/data/history/HistoryReasonType.h"
#include "poker/data/proxy/XProxyData.h"
#include "poker/data/user/PokerUser.h"
#include "poker/data/user/PreferenceData.h"
#include "poker/data/user/UserCollectionData.h"
#include "poker/data/user/UserStatistics.h"
#include "poker/events/RespectsSendEvent.h"
#include "poker/events/XProxyDataEvent.h"

namespace poker {

constexpr double SAVE_DELAY = 1000;

void UserUpdate_::assemble() {
  CoreServiceComponent::assemble();
  subcomponents().add<UserAvatarNameCustomizer_>();
}

UserAvatarNameCustomizer_& UserUpdate_::customizer() const { return *subcomponents().get<UserAvatarNameCustomizer_>(); }

void UserUpdate_::initialize_() {
  CoreServiceComponent::initialize_();
  // What the service does on its first connection needs him already.
  xlisten(core::XEvent::ESTABLISHED, this, &UserUpdate_::onEstablished, INT_MAX);
  xlisten(TCPCommand::USER_UPDATE_IN, this, &UserUpdate_::onUserUpdate);
  xlisten(TCPCommand::GAME_END_IN, this, &UserUpdate_::onHandEnded, -1);  // the table holds it back first
  xlisten("social_likes_changed", this, &UserUpdate_::onLikes);
}

void UserUpdate_::destroy_() {
  saving_.stop();
  if (preferences_->size() > 0) savePreferences();
  CoreServiceComponent::destroy_();
}

void UserUpdate_::onEstablished(XProxyDataEvent& event) {
  if (!event.establishedAfterGlobalConnectionLost) return;
  const rt::Value user = xproxy()->ownUser();
  core().me()->readExternal(user);
  restorePreferences();
  if (preferences_->size() > 0 && !saving_.running()) savePreferences();
  ++lastNumber_;  // what is still held is older
  if (!user.map()) return;
  for (const auto& entry : *user.map()) setAt_[entry.key] = lastNumber_;
}

void UserUpdate_::onLikes(XProxyDataEvent& event) { core().me()->proxy()->setLikes(event.data["status"].toBool()); }

// ---- Updates

void UserUpdate_::onUserUpdate(XProxyDataEvent& event) {
  if (event.data["extra"]["reason"].toInt() == HistoryReasonType::REASON_RESPECT_GIFT) {
    core().dispatch<RespectsSendEvent>(RespectsSendEvent::SUCCESS, event.data["respects"].toNumber());
  }
  auto data = rt::map();
  auto urgent = rt::map();
  for (const auto& entry : *event.data.map()) {
    if (entry.key != "name") data->set(entry.key, entry.value);  // names come from the network
    bool isUrgent = entry.key == "invite_count" || entry.key == "chat_denied";
    if (isUrgent && entry.value.toBool()) urgent->set(entry.key, entry.value);
  }
  if (urgent->size() > 0) core().me()->readExternalForceGen(rt::Value(urgent));
  take(rt::Value(data), ++lastNumber_);
}

// The table may close before it has shown how the hand ended.
void UserUpdate_::onHandEnded(XProxyDataEvent& event) {
  const rt::Value& mine = event.data["users_update"][xproxy()->cid()];
  if (mine.map()) take(mine, ++lastNumber_);
}

void UserUpdate_::take(const core::In& data, int64_t number) {
  if (isLocked(GLOBAL)) return;
  const std::string* lock = lockOf(data["extra"]);
  if (!lock) lock = lockOf(data);
  if (lock) {
    held_.push_back({*lock, data, number});
    return;
  }
  auto fresh = rt::map();
  for (const auto& entry : *data.value().map()) {
    if (entry.key != "extra" && entry.key != "gifts") {  // the one tells of this update only, the others add up
      int64_t& setAt = setAt_[entry.key];
      if (setAt > number) continue;
      setAt = number;
    }
    fresh->set(entry.key, entry.value);
  }
  core().me()->readExternalForceGen(rt::Value(fresh));
  if (fresh->has("preferences")) restorePreferences();
}

const std::string* UserUpdate_::lockOf(const core::In& data) const {
  std::string reason = data.get("reason", "");
  for (const auto& [owner, parameters] : locks_) {
    for (const auto& parameter : parameters) {
      if (data.has(parameter) || parameter == reason) return &parameter;
    }
  }
  return nullptr;
}

bool UserUpdate_::isLocked(const std::string& parameter) const {
  return std::ranges::any_of(locks_, [&](const auto& lock) { return lock.second.contains(parameter); });
}

void UserUpdate_::lockServerUpdate(const std::string& owner, const std::string& parameter) {
  locks_[owner].insert(parameter);
}

void UserUpdate_::unlockServerUpdate(const std::string& owner) {
  if (locks_.erase(owner) != 0) releaseHeld();
}

void UserUpdate_::unlockServerUpdate() {
  locks_.clear();
  releaseHeld();
}

// Those that somebody else still holds go back.
void UserUpdate_::releaseHeld() {
  for (const Held& update : std::exchange(held_, {})) take(update.data, update.number);
}

// ---- Preferences

void UserUpdate_::setPreferance(const std::string& key, const rt::Value& value) {
  PreferenceData& stored = *core().me()->preferences();
  if (!stored.checkValueChanged(key, value)) return;
  stored.setValue(key, value);
  preferences_->set(key, stored.getValue(key));
  if (!saving_.running()) saving_.set(SAVE_DELAY, this, &UserUpdate_::savePreferences);
}

// What the server didn't get goes along with the next ones.
void UserUpdate_::savePreferences() {
  rt::Ref<rt::Map> sent = std::exchange(preferences_, rt::map());
  sentPreferences_.push_back(sent);
  social::onReply(*social::Social().load("/user/change_preference", sent, rt::map({{"outlivesLogin", true}})),
                  [self = rt::Ref<UserUpdate_>(this), sent](const social::ServerReply& reply) {
                    std::erase(self->sentPreferences_, sent);
                    if (reply) {  // what is still held is older
                      self->setAt_["preferences"] = ++self->lastNumber_;
                      return;
                    }
                    for (const auto& entry : *sent) {
                      if (!self->preferences_->has(entry.key)) self->preferences_->set(entry.key, entry.value);
                    }
                  });
}

// The servers' record is older than what they haven't saved yet.
void UserUpdate_::restorePreferences() {
  PreferenceData& stored = *core().me()->preferences();
  for (const auto& sent : sentPreferences_) {
    for (const auto& entry : *sent) stored.setValue(entry.key, entry.value);
  }
  for (const auto& entry : *preferences_) stored.setValue(entry.key, entry.value);
}

// ---- Profiles

void UserUpdate_::loadUser(const std::string& id, std::function<void(const rt::Ref<LoadUserData>&)> done) {
  request<LoadUserData>(bag, "/user/info", rt::map({{"id", id}}), done);
}

void UserUpdate_::loadMyChipsStatistic(std::function<void(const rt::Ref<TopChipsStatisticData>&)> done) {
  request<TopChipsStatisticData>(bag, "/user/mychips", {}, done);
}

}  // namespace poker
