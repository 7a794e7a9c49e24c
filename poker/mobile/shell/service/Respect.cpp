#include "poker/mobile/shell/service/Respect.h"

#include "poker/core/service/Service.h"
#include "poker/data/money/UserMoneyData.h"
#include "poker/data/table/GameData.h"
#include "poker/data/user/PokerUser.h"
#include "poker/mobile/PopupKinds.h"
#include "poker/mobile/show/Social.h"

namespace poker {

void Respect::initialize_() {
  Respect_::initialize_();
  PopupKinds::add<GiveRespect>([self = rt::Weak<Respect>(this)](const GiveRespect& wish) {
    return self && !self->destroyed() && self->give(wish);
  });
}

bool Respect::give(const GiveRespect& wish) {
  if (core().me()->money()->respects() <= 0) return false;
  if (wish.user) {
    send(*wish.user, wish.count);
    return true;
  }
  const TableData* table = core().table();
  if (!table) return false;
  for (const auto& player : table->game()->clients()->getPlayers()) {
    if (player->user()) send(*player->user(), wish.count);
  }
  return true;
}

}  // namespace poker
