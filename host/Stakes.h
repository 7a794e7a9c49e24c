#pragma once

#include <map>
#include <memory>
#include <string>

#include "host/Player.h"
#include "host/poker/PokerTable.h"

namespace host {

class Table;
struct PlayedHand;

// What is played for at a table: chips or, in subclasses, a tournament's prizes and the week's own chips. It knows what
// a seat costs, how much of everybody's balance lies there, and what a hand changes about it.
class Stakes {
 public:
  struct Money {
    const char* name;
    int64_t Balance::*owned;
    int64_t Player::*onTable;
  };
  explicit Stakes(const Table& table, const Money& money = {"chips", &Player::chips, &Player::chipsOnTable})
      : table_(table), money_(money) {}
  static std::unique_ptr<Stakes> of(const Table& table);
  virtual ~Stakes() = default;
  Stakes(const Stakes&) = delete;
  Stakes& operator=(const Stakes&) = delete;

  const char* currency() const { return money_.name; }
  virtual Chips balanceOf(const Player& player) const { return player.*money_.owned; }
  Chips freeOf(const Player& player) const { return player.*money_.owned - player.*money_.onTable; }

  // ---- Sitting down

  // Somebody looks for a table: he has his seat as he comes, else he agrees to its price there.
  virtual bool isSeatedAtOnce(const Player&, bool /*mustSit*/) const { return true; }
  virtual Chips broughtBy(const Player&, Chips wished) const { return wished; }
  virtual std::string refusalFor(const Player&) const { return {}; }  // a code; empty for consent

  // ---- What lies here of a player's balance

  void note(const std::string& playerId);  // he has sat down, bought chips or stood up
  void release();                          // everybody's: the table closes

  virtual void settle(const HandEnd& end, const PlayedHand& hand);
  virtual void award(Player&, const Placing&) {}  // when he is out of a tournament, or has won it

 protected:
  virtual Chips laidBy(const std::string& playerId) const;
  virtual bool isBooked(const Player&) const { return true; }  // what he wins and loses here

  const Table& table_;

 private:
  void tie(const std::string& playerId, Chips chips);

  const Money money_;
  std::map<std::string, Chips> tied_;  // by players
};

}  // namespace host
