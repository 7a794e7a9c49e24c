#include "poker/core/table/records/MoveStartData.h"

#include <algorithm>
#include <cmath>

#include "core/data/In.h"
#include "poker/core/table/Mover.h"
#include "poker/data/table/GameData.h"
#include "poker/data/table/PotCollectionData.h"

namespace poker {
namespace {

double chips(const core::In& in, std::string_view key) {
  double value = in.get(key, 0.0);
  return std::isnan(value) ? 0 : value;
}

}  // namespace

void MoveStartData::setData(const rt::Value& data) {
  PlayerRelatedData::setData(data);
  core::In in(data);
  allowed_ = Move::decode(in.get("allowed", 0u));
  callValue_ = chips(in, "call_value");
  raiseValue_ = chips(in, "raise_value");
  if (double cash = 0; in("cash", cash) && client()) client()->setCash(cash);
  countMenu();
}

double MoveStartData::raiseStep() const { return model().table()->game()->smallBlind(); }

void MoveStartData::countMenu() {
  menuCallValue_ = raiseMin_ = raiseMax_ = UNKNOWN;
  bet_ = false;
  rt::Ref<GameClientData> me = model().me();
  if (!hasMenuInfo() || allows(Move::MUCK) || !me) return;
  if (type_ == PASSIVE_MENU) {
    menuCallValue_ = std::max(0.0, model().mover().prevTotalValue - me->currentBet);
    return;
  }
  menuCallValue_ = callValue_;
  countRaise(*me);
  makePresets();
}

void MoveStartData::countRaise(const GameClientData& me) {
  if (!allows(Move::RAISE)) {
    raiseValue_ = raiseMin_ = raiseMax_ = 0;
    return;
  }
  bet_ = !model().table()->game()->betDuringRound;
  raiseMax_ = me.cash() + me.currentBet;
  raiseMin_ = std::min(raiseValue_ + callValue_ + me.currentBet, raiseMax_);
}

void MoveStartData::makePresets() {
  const TableData& table = *model().table();
  const GameData& game = *table.game();
  double bank = game.pots()->getBank();
  for (const auto& player : game.clients()->getIngamePlayers()) bank += player->currentBet;
  presets_.clear();
  auto add = [this](const char* type, double value) {
    presets_.push_back({type, value, raiseMin_ != raiseMax_ && value >= raiseMin_ && value <= raiseMax_});
  };
  add(RaisePresetType::MIN, raiseMin_);
  if (table.round == Round::PREFLOP) {
    add(RaisePresetType::X3, 3 * game.bigBlind());
  } else {
    add(RaisePresetType::HALF_BANK, std::floor(bank / 2));
  }
  add(RaisePresetType::BANK, bank);
  add(RaisePresetType::ALLIN, raiseMax_);
}

}  // namespace poker
