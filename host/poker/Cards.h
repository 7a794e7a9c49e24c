#pragma once

#include <array>
#include <cstdint>
#include <random>
#include <span>
#include <string>
#include <vector>

namespace host {

// 0 two … 12 ace, plus 13 for each suit: spades, clubs, diamonds, hearts. That is also how cards travel.
using Card = uint8_t;
using Cards = std::vector<Card>;

inline int rankOf(Card card) { return card % 13; }
inline int suitOf(Card card) { return card / 13; }

// "As Td" and back. Tests and the host's own log speak so; a wrong text throws.
std::string cardsText(std::span<const Card> cards);
Cards cardsOf(std::string_view text);

// Where all chance comes from: one seed gives the same evening on every machine.
class Chance {
 public:
  explicit Chance(uint64_t seed) : numbers_(seed) {}

  uint32_t below(uint32_t limit) { return static_cast<uint32_t>(((numbers_() >> 32) * limit) >> 32); }
  double real() { return static_cast<double>(numbers_() >> 11) * 0x1p-53; }  // from 0 up to, but not including, 1
  bool happens(double probability) { return real() < probability; }

 private:
  std::mt19937_64 numbers_;
};

// The cards that nobody holds yet. Each is drawn at random, so nothing is shuffled that isn't dealt.
class Deck {
 public:
  Deck() { reset(); }

  void reset();
  void remove(Card card);
  Card draw(Chance& chance);

 private:
  std::array<Card, 52> cards_;
  uint32_t left_ = 52;
};

}  // namespace host
