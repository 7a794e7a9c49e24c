#include "poker/data/table/TipCollectionData.h"

#include <algorithm>
#include <cmath>

#include "core/l10n/Locale.h"
#include "poker/data/UniverseData.h"
#include "poker/data/config/ConfigurationData.h"
#include "poker/data/money/UserMoneyData.h"
#include "poker/data/table/GameData.h"
#include "poker/data/table/TableData.h"
#include "poker/events/TipDataEvent.h"

namespace poker {

// ---- One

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

// ---- All

double TipCollectionData::maxValue() const {
  if (!universe() || !universe()->god() || !table()) return 0;
  const UserMoneyData& money = *universe()->god()->money();
  double capped = std::floor(money.chips() * universe()->config()->maxTipBuyinCoef());
  double most = std::min({money.getValue(MoneyType::CHIPS, Balance::Available), table()->maxBuyin() / 2, capped});
  return std::max(0.0, std::floor(most / minValue_) * minValue_);
}

// The scale grows tenfold from its first step to the last, of which there is one for each minimum in the maximum.
double TipCollectionData::getValue(double wanted) const {
  const double steps = maxValue() / minValue_;
  if (!(steps >= 1) || std::isinf(steps)) return minValue_;
  const auto minimums = [&](double step) { return std::ceil((std::pow(10, step / steps) - 1) / 9 * steps); };
  const double most = std::floor(wanted / minValue_);
  double step = std::clamp(std::floor(steps * std::log10(1 + 9 * most / steps)), 1.0, steps);
  if (step > 1 && minimums(step) > most) --step;  // rounded the wrong way
  return minimums(step) * minValue_;
}

void TipCollectionData::request_send(double amount) {
  dispatch<TipDataEvent>(TipDataEvent::REQUEST_SEND, false, false, amount);
}

rt::Ref<TipData> TipCollectionData::addTip(const rt::Ref<TipData>& tip) {
  // It could never be shown, and would swallow all that he gives later.
  if (!table() || !table()->game() || !table()->game()->clients()->hasClient(tip->clientID())) return nullptr;
  for (const auto& waiting : childrenAs<TipData>()) {
    if (waiting == currentTip || waiting->clientID() != tip->clientID()) continue;
    waiting->aggregate(*tip);
    return nullptr;
  }
  addChild(tip);
  return tip;
}

void TipCollectionData::deserialize(const In& in) {
  TableAssetDataContainer::deserialize(in);
  if (!in.has("crupie_tips")) {
    in("min_amount", minValue_);
    return;
  }
  In tips = in["crupie_tips"];
  supported_ = tips.value().toBool();
  tips("min_amount", minValue_);
}

}  // namespace poker
