#pragma once

#include <compare>
#include <cstdint>
#include <span>
#include <string>

#include "host/poker/Cards.h"

namespace host {

enum class PokerGame : uint8_t { Holdem, Omaha };  // numbered as rooms name them

enum class HandType : uint8_t {
  HighCard,
  Pair,
  TwoPairs,
  Three,
  Straight,
  Flush,
  FullHouse,
  Four,
  StraightFlush,
  RoyalFlush,
};

// How good a hand is. The better one is greater, and equal hands split the pot.
struct Strength {
  uint32_t value = 0;

  HandType type() const { return static_cast<HandType>(value >> 26); }
  auto operator<=>(const Strength&) const = default;
};

// Of the best five among at most seven cards of one deck, or of them all where there are fewer.
Strength strengthOf(std::span<const Card> cards);
// With these own cards on this board. In Omaha exactly two own cards count, and three of the board.
Strength strengthOf(PokerGame game, std::span<const Card> own, std::span<const Card> board);

// A hand as players read it: the combination, then the kickers.
struct Hand {
  HandType type = HandType::HighCard;
  Cards cards;             // the combination first, in the order in which it is named, then the rest
  size_t combination = 0;  // how many of them make the combination

  std::span<const Card> made() const { return std::span(cards).first(combination); }
  std::span<const Card> kickers() const { return std::span(cards).subspan(combination); }
  std::vector<int> ranks() const;  // those in its name: two for two pairs and a full house, else one
};

std::string nameOf(const Hand& hand);  // "two pairs, kings and tens"

Hand bestHand(PokerGame game, std::span<const Card> own, std::span<const Card> board);

// The chance to win, from 0 to 1, against so many strangers whose cards nobody knows. A shared pot counts as its share.
double equity(PokerGame game, std::span<const Card> own, std::span<const Card> board, int opponents, int trials,
              Chance& chance);

}  // namespace host
