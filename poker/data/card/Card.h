#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "runtime/Value.h"

namespace poker {

// A playing card, as a plain value.
class Card {
 public:
  // ---- Making

  Card() : closed_(true) {}  // face down
  // A card's code (38, also as a text), its rank and suit ("12-3") or [rank, suit]. Anything else changes nothing.
  explicit Card(const rt::Value& card) { setCard(card); }
  void setCard(const rt::Value& card);  // a card that is face down stays so

  // ---- Asking

  int32_t value() const { return value_; }  // its rank, from 0 for the two to 12 for the ace
  int32_t suit() const { return suit_; }    // spades, clubs, diamonds, hearts
  bool closed() const { return closed_; }
  int32_t proto() const { return value_ + suit_ * 13; }  // its code
  bool red() const { return suit_ >= 2; }
  bool operator==(const Card& other) const { return value_ == other.value_ && suit_ == other.suit_; }
  std::string toString() const { return std::to_string(value_) + "-" + std::to_string(suit_); }  // "12-3"

  // ---- Words

  static constexpr const char* VALET = "jack";
  static constexpr const char* DAMA = "queen";
  static constexpr const char* KOROL = "king";
  static constexpr const char* TUZ = "ace";
  static constexpr const char* PIKI = "spades";
  static constexpr const char* KRESTI = "clubs";
  static constexpr const char* BUBI = "diamonds";
  static constexpr const char* CHERVI = "hearts";

  static std::string valueToStr(int32_t rank);               // "10", "ace"; empty for what is no rank
  static std::string valueToShortStr(int32_t rank);          // "10", "A"
  static std::string suitToStr(int32_t suit);                // "hearts"; throws for what is no suit
  static int32_t shortStringToIndex(std::string_view text);  // the code of "10h"

  // ---- Kinds of hands, which servers and dictionaries know by these numbers

  enum Combination : int32_t {
    COMBINATION_HIGHCARD,
    COMBINATION_PAIR,
    COMBINATION_TWOPAIRS,
    COMBINATION_SET,
    COMBINATION_STREET,
    COMBINATION_FLASH,
    COMBINATION_FULL_HOUSE,
    COMBINATION_FOUR_OF_AKIND,
    COMBINATION_STREET_FLASH,
    COMBINATION_ROYAL_FLASH
  };
  static std::string combination(int32_t type);  // "Two pairs", in the player's language

 private:
  int32_t value_ = 0;
  int32_t suit_ = 0;
  bool closed_ = false;
};

}  // namespace poker
