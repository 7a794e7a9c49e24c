#include "poker/data/card/Card.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <stdexcept>

#include "core/l10n/L10N.h"

namespace poker {
namespace {

constexpr std::string_view RANKS[] = {"2", "3", "4", "5", "6", "7", "8", "9", "10", "J", "Q", "K", "A"};
constexpr const char* PICTURES[] = {Card::VALET, Card::DAMA, Card::KOROL, Card::TUZ};
constexpr const char* SUITS[] = {Card::PIKI, Card::KRESTI, Card::BUBI, Card::CHERVI};
constexpr std::string_view SUIT_LETTERS = "scdh";

}  // namespace

void Card::setCard(const rt::Value& card) {
  rt::Value rank;
  rt::Value suit;
  const std::string* text = card.text();
  if (card.isNumber() || card.isNull() || (text && !std::isnan(card.toNumber()))) {
    rank = card.toInt() % 13;
    suit = card.toInt() / 13;
  } else if (text) {
    size_t dash = text->find('-');
    rank = text->substr(0, dash);
    suit = dash == std::string::npos ? rt::Value() : rt::Value(text->substr(dash + 1));
  } else if (card.list()) {
    rank = card.at(0);
    suit = card.at(1);
  } else {
    return;
  }
  value_ = rank.toInt();
  suit_ = suit.toInt();
}

std::string Card::valueToStr(int32_t rank) {
  return rank >= 9 && rank <= 12 ? PICTURES[rank - 9] : valueToShortStr(rank);
}

std::string Card::valueToShortStr(int32_t rank) {
  return rank >= 0 && rank <= 12 ? std::string(RANKS[rank]) : std::string();
}

std::string Card::suitToStr(int32_t suit) {
  if (suit < 0 || suit > 3) throw std::invalid_argument("suitError");
  return SUITS[suit];
}

int32_t Card::shortStringToIndex(std::string_view text) {
  if (text.empty()) return -13;
  auto rank = std::find(std::begin(RANKS), std::end(RANKS), text.substr(0, text.size() - 1));
  size_t suit = SUIT_LETTERS.find(text.back());
  return (suit == std::string_view::npos ? -1 : static_cast<int32_t>(suit)) * 13 +
         (rank == std::end(RANKS) ? 0 : static_cast<int32_t>(rank - std::begin(RANKS)));
}

std::string Card::combination(int32_t type) {
  return core::L10N::make("client", "game_comboName_" + std::to_string(type));
}

}  // namespace poker
