#include "poker/data/location/EnterTableParamsData.h"

#include <cmath>

#include "poker/data/money/isAmount.h"
#include "poker/data/proxy/TCPCommand.h"
#include "poker/data/table/TablePrototypeType.h"

namespace poker {

const char* EnterTableParamsData::commandName() const { return TCPCommand::GAME_TABLE_ENTER_OUT; }

void EnterTableParamsData::setWatcher(bool watcher) {
  if (watcher_ == watcher) return;
  watcher_ = watcher;
  player_ = false;
}

void EnterTableParamsData::setPlayer(bool player) {
  if (player_ == player) return;
  player_ = player;
  watcher_ = false;
}

rt::Ref<EnterTableParamsData> EnterTableParamsData::clone() const {
  auto copy = rt::make<EnterTableParamsData>(tableID, place);
  copy->watcher_ = watcher_;
  copy->priceVariant = priceVariant;
  copy->password = password;
  copy->enterChips = enterChips;
  copy->blind = blind;
  copy->buyin = buyin;
  copy->minBuyin = minBuyin;
  copy->maxPlayers = maxPlayers;
  copy->ingoreEmpty = ingoreEmpty;
  copy->common = common;
  copy->fast = fast;
  copy->flip = flip;
  copy->vip = vip;
  copy->tableType = tableType;
  return copy;
}

void EnterTableParamsData::serialize(const Out& out) const {
  IEnterTableParams::serialize(out);
  if (priceVariant) out("weekly_enter_variant", priceVariant->idx());
  if (!password.empty()) out("password", password);
  if (watcher_) out("watcher", 1);
  if (!std::isnan(enterChips)) out("enter_chips", enterChips);
  if (!auto_()) {
    out("table", tableID);
    if (player_) out("force_player", 1);
    if (reserve) out("reserve", 1);
    if (place > 0) out("place", place);
    return;
  }
  auto amount = [&](const char* key, double value) {
    if (isAmount(value)) out(key, value);
  };
  amount("buyin", buyin);
  amount("min_buyin", minBuyin);
  amount("small_blind", blind);
  if (maxPlayers != 0) out("max_players", maxPlayers);
  if (ingoreEmpty) out("ignore_empty", 1);
  int32_t type = (common ? TablePrototypeType::COMMON : 0) | (fast ? TablePrototypeType::FAST : 0) |
                 (flip ? TablePrototypeType::FLIP : 0) | (vip ? TablePrototypeType::VIP : 0);
  if (type == 0) type = tableType;
  if (type != 0) out("type", static_cast<uint32_t>(type));
  if (unwanted) out("unwanted", core::ArrayUtils::vectorToArray(*unwanted));
}

}  // namespace poker
