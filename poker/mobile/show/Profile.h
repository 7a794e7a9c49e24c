#pragma once

#include <functional>
#include <string>

#include "poker/data/achievement/AchievementData.h"
#include "poker/data/collection/CollectionData.h"
#include "poker/data/gift/GiftData.h"
#include "poker/data/gift/ShopItemData.h"
#include "poker/mobile/show/ownPlayer.h"

namespace poker {

// A player's profile, with one of its tabs: "profile", "achievements", "collections" or "gifts".
struct ShowProfile {
  rt::Ref<PokerUser> user = ownPlayer();
  std::string tab = "profile";
  rt::Value data;  // of a collection, or of one of its pieces: the id to which the tab scrolls
};

struct ShowAchievement {
  const IAchievement* achievement;
};

struct ShowReachedLevel {  // one that is news, with what it brings
  rt::Ref<const AchievementData> level;
};

// ---- Gifts

struct ShowGift {  // one that somebody has got
  rt::Ref<GiftData> gift;
  bool isNews = false;   // the player has just heard of it
  int32_t priority = 0;  // among the popups on top
};

struct ShowChooseGift {
  rt::Ref<PokerUser> user;  // without one, for the whole table
  bool closeAfterSend = false;
  bool alwaysNotify = false;
};

struct ShowSendGift {
  rt::Ref<ShopItemData> gift;
  rt::Ref<PokerUser> user;     // the same
  std::function<void()> sent;  // when it flies to its receiver: then nothing else says that it went out
  bool alwaysNotify = false;   // but here
};

// ---- Collections

struct ShowCollectionElement {
  rt::Ref<CollectionElementPrototypeData> kind;
  int32_t count = 1;
  bool hasWay = false;   // a button leads to the collection
  int32_t priority = 0;  // the same
};

struct ShowCollectionExchange {
  rt::Ref<CollectionElementData> wanted;
};

struct ShowCollectionTradeIn {
  rt::Ref<CollectionTradeinData> tradein;
};

}  // namespace poker
