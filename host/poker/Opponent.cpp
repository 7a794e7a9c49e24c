#include "host/poker/Opponent.h"

#include <algorithm>
#include <cmath>

namespace host {

namespace {

// Against one opponent with any cards. Half of all starts are below 0.5, one in ten is above 0.63. Where much is at
// stake the guess is better.
double guessStrength(const SeatView& view, Chance& chance) {
  int trials = view.game == PokerGame::Omaha ? 16 : 40;
  if (view.offer.call > 10 * view.bigBlind) trials *= 4;
  double strength = equity(view.game, view.own, view.board, 1, trials, chance);
  // In Hold'em there are exact figures before the flop. He errs there as much as with so many trials.
  if (view.game == PokerGame::Holdem && view.board.empty()) strength += (chance.real() - 0.5) * std::sqrt(3.0 / trials);
  return strength;
}

Decision raiseBy(double chips, const SeatView& view) {
  Chips most = view.cash - view.offer.call;
  Chips raise = std::llround(chips / static_cast<double>(view.bigBlind)) * view.bigBlind;
  if (2 * raise > most) raise = most;  // what is left would go in anyway
  return {Move::Raise, std::clamp(raise, view.offer.raise, most)};
}

}  // namespace

Decision decide(const SeatView& view, const Character& character, Chance& chance) {
  const Offer& offer = view.offer;
  if (offer.allows(Move::Muck)) return {chance.happens(character.talking / 3) ? Move::Show : Move::Muck};

  double strength = guessStrength(view, chance);
  auto call = static_cast<double>(offer.call);
  auto pot = static_cast<double>(view.pot);
  // Who bets much has something, and so has one of many.
  double respect = 0.03 * std::log2(1 + call / static_cast<double>(view.bigBlind));
  if (view.game == PokerGame::Omaha) respect *= 0.6;  // four cards are never that far ahead
  double toStay = 0.59 - 0.14 * character.looseness;
  if (call <= 3 * static_cast<double>(view.bigBlind)) toStay -= 0.01 * std::max(0, 6 - view.opponents);
  double toRaise = 0.64 - 0.06 * character.aggression;
  if (view.round != Round::Preflop) {
    respect += 0.04 * (view.opponents - 1);
    toStay = call / (pot + call) + 0.2 - 0.2 * character.looseness;
    toRaise += 0.08;
  }

  if (offer.allows(Move::Raise)) {
    bool isGood = strength > toRaise + 2 * respect && chance.happens(0.4 + 0.6 * character.aggression);
    bool isBluff = chance.happens(offer.call == 0 ? character.bluffing : character.bluffing / 5);
    if (isGood || isBluff) return raiseBy((pot + call) * (0.4 + 0.5 * chance.real()), view);
  }
  if (offer.allows(Move::Check)) return {Move::Check};
  return {strength > toStay + respect ? Move::Call : Move::Fold};
}

}  // namespace host
