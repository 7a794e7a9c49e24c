#include "poker/data/table/TipData.h"

#include <algorithm>

#include "core/l10n/Locale.h"
#include "poker/data/table/GameData.h"
#include "poker/data/table/TableData.h"
#include "poker/data/table/TipCollectionData.h"
#include "poker/events/TipDataEvent.h"

namespace poker {

rt::Ref<GameClientData> TipData::client() const {
  if (!client_ && table() && table()->game()) client_ = table()->game()->clients()->getByID(clientID_);
  return client_;
}

double TipData::freezeTime() const { return std::min(1.3, 0.3 + (table() ? value_ / table()->maxBuyin() : 0)); }

std::string TipData::croupierMessage() const {
  std::string key = "crupie_tips.grats." + std::to_string(hintType_) + "." + std::to_string(hintIndex_);
  return core::getLocale(key, user() ? user()->htmlEscapedName() : std::string());
}

TipCollectionData* TipData::collection() const {
  return const_cast<TipCollectionData*>(above<TipCollectionData>(*this));
}

std::vector<rt::Ref<GiftData>> TipData::gifts() const { return childrenAs<GiftData>(); }

std::string TipData::chatMessage() const {
  if (!haveGifts() || !user()) return {};
  const char* key = core::textKey("croupier_tips.chatMessage");
  const rt::Value arguments[] = {user()->htmlEscapedName(), user()->sex(), gifts().front()->giftName()};
  return core::Locale::getLocale(key, arguments);
}

void TipData::request_applyGift() {
  if (haveGifts()) dispatch<TipDataEvent>(TipDataEvent::REQUEST_APPLY_GIFT, true);
}

void TipData::aggregate(const TipData& later) {
  for (const auto& gift : later.gifts()) addChild(gift);
  value_ += later.value_;
  hintType_ = later.hintType_;
  hintIndex_ = later.hintIndex_;
}

void TipData::deserialize(const In& in) {
  TableAssetDataContainer::deserialize(in);
  in("amount", value_);
  in("client", clientID_);
  in["hint"]("type", hintType_);
  in["hint"]("idx", hintIndex_);
  if (!in["ugift"].value().map()) return;
  auto gift = rt::make<GiftData>();
  gift->readExternal(in["ugift"]);
  addChild(gift);
}

}  // namespace poker
