#include "host/poker/Cards.h"

#include <algorithm>
#include <numeric>
#include <stdexcept>

namespace host {

namespace {

constexpr std::string_view RANKS = "23456789TJQKA";
constexpr std::string_view SUITS = "scdh";

}  // namespace

std::string cardsText(std::span<const Card> cards) {
  std::string text;
  for (Card card : cards) {
    if (!text.empty()) text += ' ';
    text += {RANKS[rankOf(card)], SUITS[suitOf(card)]};
  }
  return text;
}

Cards readCards(std::string_view text) {
  Cards cards;
  for (size_t i = 0; i < text.size(); i += 3) {
    size_t rank = RANKS.find(text[i]);
    size_t suit = i + 1 < text.size() ? SUITS.find(text[i + 1]) : std::string_view::npos;
    if (rank == std::string_view::npos || suit == std::string_view::npos) {
      throw std::invalid_argument("No cards: " + std::string(text));
    }
    cards.push_back(static_cast<Card>(rank + 13 * suit));
  }
  return cards;
}

Deck::Deck(std::span<const Card> missing) {
  std::iota(cards_.begin(), cards_.end(), Card{0});
  for (Card card : missing) std::swap(*std::ranges::find(cards_, card), cards_[--size_]);
  left_ = size_;
}

void Deck::gather(std::span<const Card> next) {
  left_ = size_;
  arranged_ = static_cast<uint32_t>(next.size());
  for (uint32_t place = size_; Card card : next) std::swap(*std::ranges::find(cards_, card), cards_[--place]);
}

}  // namespace host
