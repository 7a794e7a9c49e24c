#include "host/poker/Hand.h"

#include <algorithm>
#include <array>
#include <bit>

namespace host {

namespace {

// Ranks are sets of 13 bits. A strength holds the ranks that make the combination above those of the kickers, so that
// two strengths compare as numbers.
constexpr uint32_t kAllRanks = (1 << 13) - 1;

Strength make(HandType type, uint32_t made, uint32_t kickers) {
  return {static_cast<uint32_t>(type) << 26 | made << 13 | kickers};
}
uint32_t madeRanks(Strength strength) { return strength.value >> 13 & kAllRanks; }
uint32_t kickerRanks(Strength strength) { return strength.value & kAllRanks; }

uint32_t highest(uint32_t ranks) { return std::bit_floor(ranks); }

uint32_t highest(uint32_t ranks, int count) {
  uint32_t result = 0;
  for (; count > 0 && ranks; --count) {
    uint32_t rank = highest(ranks);
    result |= rank;
    ranks ^= rank;
  }
  return result;
}

// The top rank of the best straight, or nothing.
uint32_t straightIn(uint32_t ranks) {
  uint32_t withLowAce = ranks << 1 | ranks >> 12;
  uint32_t lowest = withLowAce & withLowAce >> 1 & withLowAce >> 2 & withLowAce >> 3 & withLowAce >> 4;
  return lowest ? highest(lowest) << 3 : 0;
}

struct Counter {
  std::array<uint32_t, 4> suits{};
  uint32_t suitCounts = 0x3333;  // from five cards on, the highest bit of a suit's four is set

  void add(Card card) {
    int suit = suitOf(card);
    suits[suit] |= 1u << rankOf(card);
    suitCounts += 1u << 4 * suit;
  }

  Strength strength() const {
    if (uint32_t flush = suitCounts & 0x8888) {
      uint32_t ranks = suits[std::countr_zero(flush) / 4];
      if (uint32_t top = straightIn(ranks)) {
        return make(top == 1 << 12 ? HandType::RoyalFlush : HandType::StraightFlush, top, 0);
      }
      return make(HandType::Flush, 0, highest(ranks, 5));  // seven cards with a flush hold no full house and no four
    }
    auto [a, b, c, d] = suits;
    uint32_t all = a | b | c | d;
    uint32_t twice = (a & b) | (c & d) | ((a | b) & (c | d));
    if (!twice) {
      uint32_t top = straightIn(all);
      return top ? make(HandType::Straight, top, 0) : make(HandType::HighCard, 0, highest(all, 5));
    }
    if (uint32_t four = a & b & c & d) return make(HandType::Four, highest(four), highest(all & ~highest(four)));
    uint32_t three = highest((a & b & (c | d)) | (c & d & (a | b)));
    uint32_t pair = highest(twice & ~three);
    if (three && pair) return make(HandType::FullHouse, three, pair);
    if (uint32_t top = straightIn(all)) return make(HandType::Straight, top, 0);
    if (three) return make(HandType::Three, three, highest(all & ~three, 2));
    if (uint32_t second = highest(twice & ~pair)) {
      return make(HandType::TwoPairs, pair | second, highest(all & ~(pair | second)));
    }
    return make(HandType::Pair, pair, highest(all & ~pair, 3));
  }
};

// Calls `use` with every choice of two own cards and three of the board, or of all there are.
template <class Use>
void forOmahaHands(std::span<const Card> own, std::span<const Card> board, Use&& use) {
  std::array<Card, 5> hand;
  for (size_t i = 0; i < own.size(); ++i) {
    for (size_t j = i + 1; j < own.size(); ++j) {
      hand[0] = own[i];
      hand[1] = own[j];
      if (board.size() < 3) {
        use(std::span<const Card>(hand).first(2));
        continue;
      }
      for (size_t a = 0; a < board.size(); ++a) {
        for (size_t b = a + 1; b < board.size(); ++b) {
          for (size_t c = b + 1; c < board.size(); ++c) {
            hand[2] = board[a];
            hand[3] = board[b];
            hand[4] = board[c];
            use(std::span<const Card>(hand));
          }
        }
      }
    }
  }
}

// Puts the cards that give this strength in the order in which they are read.
Hand arrange(std::span<const Card> cards, Strength strength) {
  Hand hand{strength.type(), {}, 0};
  auto add = [&](uint32_t rank, size_t count, auto&& fits) {
    for (Card card : cards) {
      if (count > 0 && 1u << rankOf(card) == rank && fits(card)) {
        hand.cards.push_back(card);
        --count;
      }
    }
  };
  auto addAll = [&](uint32_t ranks, size_t count, auto&& fits) {
    for (; ranks; ranks ^= highest(ranks)) add(highest(ranks), count, fits);
  };
  auto any = [](Card) { return true; };
  int flush = -1;
  if (hand.type == HandType::Flush || hand.type >= HandType::StraightFlush) {
    for (int suit = 0; suit < 4; ++suit) {
      if (std::ranges::count(cards, suit, suitOf) >= 5) flush = suit;
    }
  }
  auto suited = [flush](Card card) { return flush < 0 || suitOf(card) == flush; };

  uint32_t made = madeRanks(strength);
  switch (hand.type) {
    case HandType::Straight:
    case HandType::StraightFlush:
    case HandType::RoyalFlush:
      for (int i = 0; i < 5; ++i, made = made == 1 ? 1 << 12 : made >> 1) add(made, 1, suited);
      break;
    case HandType::Flush:
      addAll(kickerRanks(strength), 1, suited);
      break;
    case HandType::FullHouse:
      add(made, 3, any);
      add(kickerRanks(strength), 2, any);
      break;
    default:
      addAll(made, 4, any);
      hand.combination = made ? hand.cards.size() : 1;
      addAll(kickerRanks(strength), 1, any);
      return hand;
  }
  hand.combination = hand.cards.size();
  return hand;
}

}  // namespace

Strength strengthOf(std::span<const Card> cards) {
  Counter counter;
  for (Card card : cards) counter.add(card);
  return counter.strength();
}

Strength strengthOf(PokerGame game, std::span<const Card> own, std::span<const Card> board) {
  if (game == PokerGame::Holdem) {
    Counter counter;
    for (Card card : own) counter.add(card);
    for (Card card : board) counter.add(card);
    return counter.strength();
  }
  Strength best;
  forOmahaHands(own, board, [&](std::span<const Card> hand) { best = std::max(best, strengthOf(hand)); });
  return best;
}

std::vector<int> Hand::ranks() const {
  switch (type) {
    case HandType::TwoPairs:
      return {rankOf(cards[0]), rankOf(cards[2])};
    case HandType::FullHouse:
      return {rankOf(cards[0]), rankOf(cards[3])};
    default:
      return {rankOf(cards[0])};
  }
}

Hand bestHand(PokerGame game, std::span<const Card> own, std::span<const Card> board) {
  if (game == PokerGame::Holdem) {
    Cards all(own.begin(), own.end());
    all.insert(all.end(), board.begin(), board.end());
    return arrange(all, strengthOf(all));
  }
  Strength best;
  Cards cards;
  forOmahaHands(own, board, [&](std::span<const Card> hand) {
    Strength strength = strengthOf(hand);
    if (strength > best || cards.empty()) {
      best = strength;
      cards.assign(hand.begin(), hand.end());
    }
  });
  return arrange(cards, best);
}

double equity(PokerGame game, std::span<const Card> own, std::span<const Card> board, int opponents, int trials,
              Chance& chance) {
  Cards known(own.begin(), own.end());
  known.insert(known.end(), board.begin(), board.end());
  Deck deck(known);
  Cards fullBoard(board.begin(), board.end());
  fullBoard.resize(5);
  Cards others(own.size());
  double won = 0;
  for (int trial = 0; trial < trials; ++trial) {
    deck.gather();
    for (size_t i = board.size(); i < 5; ++i) fullBoard[i] = deck.draw(chance);
    Strength mine = strengthOf(game, own, fullBoard);
    int sharing = 1;
    for (int i = 0; i < opponents && sharing; ++i) {
      for (Card& card : others) card = deck.draw(chance);
      Strength theirs = strengthOf(game, others, fullBoard);
      if (theirs > mine) sharing = 0;
      if (theirs == mine) ++sharing;
    }
    if (sharing) won += 1.0 / sharing;
  }
  return trials > 0 ? won / trials : 0;
}

}  // namespace host
