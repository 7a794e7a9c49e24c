#pragma once

#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "host/Database.h"
#include "host/Player.h"

namespace host {

// All players and their balances.
class Players {
 public:
  // They are kept in the file; without one they are forgotten. It belongs to one host at a time, as `HomeHost` ensures.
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
  std::vector<Player*> all() const;
  std::vector<Player*> bots() const { return all(true); }
  std::vector<Player*> guests() const { return all(false); }
  rt::Ref<rt::List> users(std::string_view ids) const;  // as others see them, each once; ids are joined by commas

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

  // ---- Private chats, by their ids. They are no notes of the house, since these are written with each payment.

  const rt::Ref<rt::Map> chats = rt::map();
  void saveChat(const std::string& id);  // as it is now, or that it has gone

  // All that is booked and saved by the work reaches the file in one step. So does what a client asks for, and what a
  // hand brings. False where the disk has taken nothing: it goes with the next step then, if the host lives so long.
  bool atOnce(const std::function<void()>& work);

 private:
  std::vector<Player*> all(bool areBots) const;
  void open(const std::string& file);
  void read(const std::string& file);
  Player& make(const std::string& name, bool isBot);
  void keep(const rt::Ref<Player>& player) { players_[player->id] = player; }
  void setAside(const Player& player, const std::string& notes);
  void readChats(const std::vector<Database::Row>& rows);
  void write(const Player& player);
  void writeChat(const std::string& id);
  bool writeAll();

  std::map<std::string, rt::Ref<Player>, std::less<>> players_;
  rt::Ref<Player> house_;
  int64_t lastNumber_ = 0;
  std::unique_ptr<Database> database_;
  std::set<const Player*> unwritten_;  // who have changed since the file heard of them
  std::set<std::string> unwrittenChats_;
  bool isWaiting_ = false;  // until all of it is known
};

}  // namespace host
