#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "host/Database.h"
#include "runtime/Value.h"

namespace host {

class Session;

// Only `Players::book` changes it.
struct Balance {
  int64_t coins = 0;
  int64_t respects = 0;
  int64_t chips = 0;  // those on a table included
  int64_t weeklyChips = 0;

  // As clients know it, by the names of the currencies; without those of which there is nothing.
  rt::Ref<rt::Map> record() const;
  static Balance from(const rt::Value& record);
};

// Somebody with an account on this host, or a simple opponent.
struct Player : rt::Object, Balance {
  std::string id;
  std::string credential;  // "AUTH" of his requests; the socket's authorisation, too
  std::string name;
  std::string login;  // the device or account that is his; see Login.cpp
  int sex = 2;        // 1 female, 2 male
  int64_t experience = 0;
  bool isBot = false;

  int64_t chipsOnTable = 0;
  int64_t freeChips() const { return chips - chipsOnTable; }

  // Whatever else is to be kept of him: a key for each service, with what it likes below it, and `Players::save`
  // afterwards.
  rt::Ref<rt::Map> notes = rt::map();
  rt::Map& notesOf(std::string_view service);
  int64_t noted(std::string_view service, std::string_view key) const;  // a number; 0 where there is none

  // What is counted of him, by the names that clients know: "matches", "max_win". It is one of his notes.
  int64_t count(std::string_view what) const;
  void setCount(std::string_view what, int64_t value);
  void addCount(std::string_view what, int64_t more = 1) { setCount(what, count(what) + more); }
  void addCountsTo(rt::Map& record) const;

  rt::Weak<Session> session;  // his running client

  // The faces that are to be had for those without a photo.
  static constexpr const char* FACES[] = {"fox",    "panda",   "tiger", "lion", "frog", "koala",  "owl", "unicorn",
                                          "monkey", "penguin", "cat",   "dog",  "wolf", "rabbit", "bear"};
  static std::string photoOf(const std::string& face) { return "/s/client/mobile/2x/avatars/" + face + ".png"; }

  rt::Ref<rt::Map> user() const;     // as others see him
  rt::Ref<rt::Map> account() const;  // as he sees himself, with all that is counted
};

// All players and their balances.
class Players {
 public:
  // They are kept in the file; without one they are forgotten. Several hosts may use one file at once: each knows the
  // players that it found there and its own, and what a balance has gained or lost in each of them adds up in the file.
  explicit Players(const std::string& file = {});

  // host.players.add("Ann") can sign in with the credential that it gets, and has chips for an evening.
  Player& add(const std::string& name);
  Player& addBot(const std::string& name);
  void save(const Player& player);

  // Null for a stranger.
  Player* withId(std::string_view id) const;
  Player* withCredential(std::string_view credential) const;
  Player* withLogin(std::string_view login) const;
  Player* withName(std::string_view name) const;
  std::vector<Player*> bots() const { return all(true); }
  std::vector<Player*> guests() const { return all(false); }
  rt::Ref<rt::List> users(std::string_view ids) const;  // as others see them; ids are joined by commas

  // ---- Balances. What one gets another one gives; the rest comes from the house, so that all always add up to
  // nothing.

  struct Entry {
    Player* player;
    int64_t Balance::*currency;
    int64_t amount;  // less than nothing is taken
  };
  // All entries or, when a player has too little, none. They outlast whatever happens next. What the players' notes say
  // of it is set by `note`, and saved in the same step: so nothing is ever paid twice.
  bool book(const std::vector<Entry>& entries, const std::function<void()>& note = {});
  Player& house() const { return *house_; }

 private:
  std::vector<Player*> all(bool areBots) const;
  void open(const std::string& file);
  void read(const std::string& file);
  Player& make(const std::string& name, bool isBot);
  void keep(const rt::Ref<Player>& player) { players_[player->id] = player; }
  bool claimId(const Player& player);
  void write(const Player& player, const Balance& change);
  void writeAll();

  std::map<std::string, rt::Ref<Player>, std::less<>> players_;
  rt::Ref<Player> house_;
  int64_t lastNumber_ = 0;
  std::unique_ptr<Database> database_;
  std::map<const Player*, Balance> unwritten_;  // what has changed since the file heard of it
};

}  // namespace host
