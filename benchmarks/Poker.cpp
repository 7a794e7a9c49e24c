#include <array>

#include "benchmarks/Bench.h"
#include "host/poker/PokerTable.h"

using namespace host;

namespace {

// Calls `use` for every choice of so many of the cards below `limit`.
template <size_t Count, class Use>
void forEachHand(std::array<Card, 7>& cards, Use&& use, Card limit = 52) {
  for (Card card = Count - 1; card < limit; ++card) {
    cards[Count - 1] = card;
    if constexpr (Count == 1) {
      use();
    } else {
      forEachHand<Count - 1>(cards, use, card);
    }
  }
}

// Everybody stays until the end.
void playHand(PokerTable& table) {
  for (const Seat& seat : table.seats()) table.ready(std::string(seat.player));
  while (const Seat* mover = table.mover()) {
    Move move = Move::Call;
    for (Move other : {Move::Check, Move::Muck}) {
      if (table.offer().allows(other)) move = other;
    }
    table.move(std::string(mover->player), move);
  }
}

}  // namespace

FIGURES(poker) {
  TableListener nobody;
  PokerTable table({.seats = 6, .maxBuyIn = 1000000000}, 1, nobody);
  for (int place = 1; place <= 6; ++place) table.sitDown("player" + std::to_string(place), place, 1000000000);
  bench::rate("poker.hands", "hands of six/s", 1, [&] { playHand(table); });
  bench::instructions(
      "poker.hand", [&] { playHand(table); }, 100);

  if (bench::isWanted("poker.royalFlushes") && !bench::isCounting()) {
    int royal = 0;
    int straight = 0;
    std::array<Card, 7> cards;
    forEachHand<7>(cards, [&] {
      HandType type = strengthOf(cards).type();
      royal += type == HandType::RoyalFlush;
      straight += type == HandType::StraightFlush;
    });
    bench::figure("poker.royalFlushes", royal, "of 133784560 hands of seven");  // 4324
    bench::figure("poker.straightFlushes", straight, "of them");                // 37260
  }
}
