#pragma once

#include <cstdint>
#include <string>
#include <string_view>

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

  bool operator==(const Balance&) const = default;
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
  int64_t weeklyChipsOnTable = 0;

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

  // What he has chosen in his settings, as one number: clients know these names, and how many bits each has.
  static constexpr std::pair<const char*, int> PREFERENCES[] = {{"hide_history", 1},       {"hide_vip", 1},
                                                                {"visual_avatar_skin", 4}, {"visual_table_skin", 4},
                                                                {"odds_enabled", 1},       {"ignore_chat_invites", 1},
                                                                {"country_flag", 9},       {"layout", 2},
                                                                {"only_buddy_gifts", 1},   {"chat_disabled", 1}};
  int64_t preferences() const;

  rt::Weak<Session> session;  // his running client

  // The faces that a guest may choose. Before that he has one of so many people of his sex, and an opponent the one
  // that goes with his first name; all are pictures of the same folder.
  static constexpr const char* FACES[] = {"fox",    "panda",   "tiger", "lion", "frog", "koala",  "owl", "unicorn",
                                          "monkey", "penguin", "cat",   "dog",  "wolf", "rabbit", "bear"};
  static constexpr size_t PEOPLE = 6;
  std::string face() const;
  std::string photo() const { return photoOf(face()); }
  static std::string photoOf(const std::string& face) { return "/s/client/mobile/2x/avatars/" + face + ".png"; }

  rt::Ref<rt::Map> user() const;     // as others see him
  rt::Ref<rt::Map> account() const;  // as he sees himself, with all that is counted
};

// What somebody says to others, as far as anybody would read it.
std::string wordsOf(std::string_view text);
// The same for his name; empty where nobody could see it.
std::string nameFrom(std::string_view text);

}  // namespace host
