#pragma once

#include <limits>

#include "poker/data/client/GameClientData.h"
#include "poker/data/gift/GiftData.h"

namespace poker {

class TipCollectionData;

// A tip that somebody gave the croupier, as it is shown at the table. Gifts that thank him for it are its children.
class TipData : public TableAssetDataContainer {
  RT_CLASS(TipData, TableAssetDataContainer)
 public:
  double value() const { return value_; }  // chips
  const std::string& clientID() const { return clientID_; }
  rt::Ref<GameClientData> client() const;  // who gave it; null when he has gone before anybody asked
  rt::Ref<PokerUser> user() const { return client() ? client()->user() : nullptr; }
  bool animate() const { return client() && !client()->isWatcher(); }
  double freezeTime() const;              // seconds for which the table shows it
  std::string croupierMessage() const;    // the thanks
  std::string chatMessage() const;        // of its gift, as markup; empty without one
  TipCollectionData* collection() const;  // null before it is added

  bool haveGifts() const { return numChildren() > 0; }
  std::vector<rt::Ref<GiftData>> gifts() const;
  void request_applyGift();  // they are due

  void aggregate(const TipData& later);  // of the same client, to be shown as one

 protected:
  void deserialize(const In& in) override;

 private:
  double value_ = std::numeric_limits<double>::quiet_NaN();
  std::string clientID_;
  int32_t hintType_ = 0;
  int32_t hintIndex_ = 0;
  mutable rt::Ref<GameClientData> client_;
};

}  // namespace poker
