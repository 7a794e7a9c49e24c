#pragma once

#include <string>
#include <vector>

#include "host/Player.h"
#include "host/WeeklyOpponents.h"
#include "runtime/Loop.h"

namespace host {

class Room;
class Session;
class Table;
struct TableGroup;

// The tournament that goes on from Monday to Sunday. Whoever buys weekly chips takes part, and plays with all of them
// at its tables. Who has the most in the end wins a share of the bank.
//
// A week is paid out when it has ended, at home by itself. Elsewhere the tournament stays closed until a test says
// `finish()`.
class Weekly {
 public:
  explicit Weekly(World& owner) : opponents(owner), world_(owner) {}
  ~Weekly() { rt::Loop::get().cancel(timer_); }
  Weekly(const Weekly&) = delete;
  Weekly& operator=(const Weekly&) = delete;
  void open();  // when all players are known

  WeeklyOpponents opponents;

  // ---- The week

  int64_t start() const;
  int64_t end() const;
  bool isEntryLocked() const;  // whoever takes part already may buy and play on
  bool isPlayLocked() const;
  int64_t bank() const;  // in chips
  void finish();         // when it has ended: pays the winners, and the present week begins
  void look();           // whether anything has ended meanwhile

  // ---- Taking part

  bool takesPart(const Player& player) const;
  std::string buy(Player& player, int price);  // by its place in the list; a refusal's code, or nothing
  // With these blinds or, for 0, the highest that his chips allow; another one than he has just left, if he can choose.
  // Null where all seats are taken.
  Table* tableFor(const Session& session, int64_t smallBlind) const;
  static int64_t leastFor(const TableGroup& table);    // chips to sit down with
  rt::Ref<rt::Map> state(const Player& player) const;  // as clients know it

  struct Place {
    Player* player;
    int64_t chips;
  };
  std::vector<Place> ranking();  // of all who take part, the first one first
  rt::Value lastWinners();       // of the former week, as leaderboards show them

 private:
  Room& room() const;
  std::vector<Place> fieldOf(int64_t week, int64_t date);
  void begin() const;
  void tell(const rt::Ref<rt::Map>& news) const;

  World& world_;
  bool wasEntryLocked_ = false;  // when the room was told last
  bool wasPlayLocked_ = false;
  rt::Loop::TimerId timer_ = 0;
};

}  // namespace host
