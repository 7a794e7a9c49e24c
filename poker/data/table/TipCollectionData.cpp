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
  return core::getLocale(key, user() ? user()->name() : std::string());
}

TipCollectionData* TipData::collection() const {
  return const_cast<TipCollectionData*>(above<TipCollectionData>(*this));
}

void TipData::aggregate(const TipData& later) {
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
}

// ---- All

double TipCollectionData::maxValue() const {
  if (!universe() || !universe()->god() || !table()) return 0;
  const UserMoneyData& money = *universe()->god()->money();
  double capped = std::floor(money.chips() * universe()->config()->maxTipBuyinCoef());
  double most = std::min({money.getValue(MoneyType::CHIPS, Balance::Available), table()->maxBuyin() / 2, capped});
  return std::max(0.0, std::floor(most / minValue_) * minValue_);
}

std::vector<double> TipCollectionData::getValues() const {
  constexpr double MOST_STEPS = 1000;
  double range = maxValue() / minValue_;
  if (!(range >= 1) || std::isinf(range)) return {};
  double steps = std::min(range, MOST_STEPS);
  std::vector<double> values;
  for (int i = 1; i < steps + 1; ++i) {
    double value = std::ceil((std::pow(10, i / steps) - 1) / 9 * range) * minValue_;
    if (value > 0) values.push_back(std::min(value, maxValue()));
  }
  return values;
}

void TipCollectionData::request_send(double amount) {
  if (hasEventListener(TipDataEvent::REQUEST_SEND)) {
    dispatch<TipDataEvent>(TipDataEvent::REQUEST_SEND, false, false, amount);
  }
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
