#pragma once

// What a test tells a host in a process of its own. Each order gets one byte for an answer when it's carried out.
struct Order {
  enum What : char {
    Turn,     // do what can be done now; the answer says whether there was something
    Advance,  // the clock, by `milliseconds`
    DropAll,  // every line
    Silence,  // takes connections and answers nothing
    Refuse,   // every second request
    Behave,   // as a host should
    EndSessions,
    PayWeek,     // the weekly tournament's, when it has ended
    FollowPlan,  // promotions begin as at home
    Win,         // all others leave the guests' tables
    Fulfil,      // each guest has a task and has done it
  };
  What what;
  double milliseconds = 0;
};
