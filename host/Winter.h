#pragma once

#include "runtime/Loop.h"
#include "runtime/Value.h"

namespace host {

class Table;
class World;

// What the tables wear around New Year. Each has two or three of all things, and every few minutes one comes or goes.
// At the turn of the year there are fireworks over all of them, again and again for an hour. At home the calendar knows
// the days; a test says `host.world.calendar.start(Winter::SEASON, 3600)`.
class Winter {
 public:
  static constexpr const char* SEASON = "winter";
  static constexpr const char* FIREWORKS = "salut";

  explicit Winter(World& owner);
  ~Winter();
  Winter(const Winter&) = delete;
  Winter& operator=(const Winter&) = delete;

  // Belongs into each record of the table: clients take down what one doesn't name.
  void describe(const Table& table, rt::Map& record) const;

 private:
  void look();
  void salute();

  World& world_;
  int64_t date_ = 0;  // by which the tables are dressed; 0 outside of the season
  rt::Loop::TimerId looking_ = 0;
  rt::Loop::TimerId saluting_ = 0;
};

}  // namespace host
