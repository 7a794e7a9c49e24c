#include "poker/core/entry/CreateTableParamsData.h"

#include "poker/data/money/isAmount.h"
#include "poker/data/proxy/TCPCommand.h"
#include "poker/data/table/TablePrototypeType.h"
#include "poker/data/user/PokerUser.h"

namespace poker {

CreateTableParamsData::CreateTableParamsData() = default;
CreateTableParamsData::~CreateTableParamsData() = default;

const char* CreateTableParamsData::commandName() const { return TCPCommand::GAME_TABLE_ENTER_OUT; }

void CreateTableParamsData::serialize(const Out& out) const {
  auto table = rt::map();
  if (maxPlayers != 0) table->set("max_players", maxPlayers);
  if (isAmount(smallBlind)) table->set("small_blind", smallBlind);
  if (!name().empty()) table->set("name", name());
  int32_t type = (fast ? TablePrototypeType::FAST : 0) | (flip ? TablePrototypeType::FLIP : 0) |
                 (vip ? TablePrototypeType::VIP : 0);
  table->set("type", type != 0 ? type : static_cast<int32_t>(TablePrototypeType::COMMON));
  if (friendsOnly) table->set("friends_only", 1);
  if (notifyOnJoin) table->set("notify_on_join", 1);
  if (!password.empty()) table->set("password", password);
  if (!sendInvitesTo.empty()) {
    auto guests = rt::list();
    for (const auto& guest : sendInvitesTo) guests->items.emplace_back(guest->id());
    table->set("fids", guests);
    table->set("notify", 1);
  }
  out("create", table);
}

}  // namespace poker
