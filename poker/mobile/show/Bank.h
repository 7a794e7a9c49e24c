#pragma once

#include <string>

#include "poker/data/minigame/ScratchersTicketData.h"
#include "poker/data/money/MoneyType.h"
#include "poker/mobile/show/ownPlayer.h"

namespace poker {

// "chips", "respects" or "coins"; with an amount of coins the exchange comes filled in. Whoever opens it for another
// player names the tab. With a ticket it says how many of these each purchase pays.
struct ShowBank {
  rt::Ref<PokerUser> user = ownPlayer();
  std::string tab = "chips";
  int32_t currency = MoneyType::CHIPS;
  double amount = 0;
  rt::Ref<ScratchersTicketData> ticket = nullptr;  // what he wants to buy: then the bank counts in scratch cards
};

// That he can't pay on this device.
struct ShowPaymentsUnavailable {};

}  // namespace poker
