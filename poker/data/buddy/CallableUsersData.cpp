#include "poker/data/buddy/CallableUsersData.h"

#include <algorithm>

#include "core/l10n/Locale.h"
#include "core/social/Social.h"
#include "core/social/base/Users.h"
#include "core/social/viral/Viral.h"
#include "poker/data/UniverseData.h"
#include "poker/data/buddy/BuddyCollectionData.h"
#include "poker/events/LocationDataEvent.h"

namespace poker {

void CallableUsersData::addedToUniverse() {
  UniverseAssetData::addedToUniverse();
  bag().listen(universe()->buddies(), LocationDataEvent::CHANGE, this, &CallableUsersData::onBuddyMoved);
}

void CallableUsersData::removedFromUniverse() {
  setReloadInterval(0);
  next_.stop();
  loader_ = nullptr;
  UniverseAssetData::removedFromUniverse();
}

// ---- Loading

bool CallableUsersData::supported() const { return universe() && universe()->social().feature->call; }

void CallableUsersData::reload() {
  if (!supported() || loader_) return;
  int64_t passed = std::max<int64_t>(universe()->now().epoch() - loadedAt_, 0);
  if (loadedAt_ != 0 && passed < MIN_RELOAD_INTERVAL) {
    return next_.set(static_cast<double>(MIN_RELOAD_INTERVAL - passed) * 1000, this, &CallableUsersData::reload);
  }
  loader_ = universe()->social().users->getFriendsAvailableForCall(false, 9999);
  bag().once(loader_.get(), rt::Event::COMPLETE, this, &CallableUsersData::onLoaded);
  bag().once(loader_.get(), core::UniLoader::LOAD_FAILED, this, &CallableUsersData::onFailed);
  loader_->start();
}

void CallableUsersData::setReloadInterval(uint32_t seconds) {
  if (reloadInterval_ == seconds) return;
  reloadInterval_ = seconds;
  if (timer_) timer_->stop();
  timer_ = nullptr;
  if (seconds == 0) return next_.stop();
  timer_ = rt::make<rt::Timer>(std::max<uint32_t>(seconds, MIN_RELOAD_INTERVAL) * 1000.0);
  timer_->listen(rt::Timer::TIMER, this, &CallableUsersData::reload);
  timer_->start();
}

void CallableUsersData::onFailed() {
  loader_ = nullptr;
  loadedAt_ = universe()->now().epoch();
}

void CallableUsersData::onLoaded() {
  IDs all = loader_->ids();
  onFailed();
  IDs irls;
  std::ranges::copy_if(all, std::back_inserter(irls),
                       [this](const auto& id) { return !universe()->buddies()->hasBuddy(id); });
  auto isSame = [](const IDs& one, const IDs& other) {
    return one.size() == other.size() && std::ranges::all_of(one, [&](const auto& id) { return contains(other, id); });
  };
  bool isChanged = !isSame(all, all_) || !isSame(irls, irls_);
  all_ = std::move(all);
  irls_ = std::move(irls);
  if (isChanged) dispatch(rt::Event::CHANGE);
}

// ---- Calling

bool CallableUsersData::contains(const IDs& ids, const std::string& id) {
  return std::ranges::find(ids, id) != ids.end();
}

bool CallableUsersData::canCall(const std::string& userID) const {
  if (hasIrl(userID)) return true;
  rt::Ref<BuddyUserData> buddy = universe() && hasID(userID) ? universe()->buddies()->getBuddyByID(userID) : nullptr;
  return buddy && !buddy->location()->online();
}

void CallableUsersData::call(const std::string& userID) {
  universe()->social().viral->call(userID, core::getLocale("TableInviteCallMessage.text"));
}

// Removes buddies who enter the game, since they can be invited there. Once they leave, the network has to report again
// whether they can be called.
void CallableUsersData::onBuddyMoved(rt::Event& event) {
  const auto* buddy = above<BuddyUserData>(*static_cast<const BuddyLocationData*>(event.target()));
  if (!buddy || !hasID(buddy->id()) || canCall(buddy->id())) return;
  std::erase(all_, buddy->id());
  dispatch(rt::Event::CHANGE);
}

}  // namespace poker
