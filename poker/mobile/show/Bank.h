#pragma once

#include <string>

#include "poker/data/minigame/ScratchersTicketData.h"
#include "poker/data/money/MoneyType.h"
#include "poker/mobile/show/ownPlayer.h"

namespace poker {

// "chips", "respects" or "coins"; with an amount it comes filled in.
struct ShowBank {
  rt::Ref<PokerUser> user = ownPlayer();
  std::string tab = "chips";
  int32_t currency = MoneyType::CHIPS;
  double amount = 0;
  rt::Ref<ScratchersTicketData> ticket = nullptr;  // what he wants to buy: then the bank counts in scratch cards
};

}  // namespace poker
