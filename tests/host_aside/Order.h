#pragma once

// What a test tells a host in a process of its own. Each order gets one byte for an answer when it's carried out.
struct Order {
  enum What : char {
    Turn,     // do what can be done now; the answer says whether there was something
    Advance,  // the same, when `number` milliseconds have passed
    DropAll,  // every line
    Silence,  // takes connections and answers nothing
    Refuse,   // every second request, or does what it asks and loses the answer
    Break,    // the line to the game, at some byte that is still to come
    Behave,   // as a host should
    EndSessions,
    PayWeek,     // the weekly tournament's, when it has ended
    FollowPlan,  // promotions begin as at home
    Win,         // all others leave the guests' tables
    Fulfil,      // each guest has a task and has done it
    Offer,       // each guest gets an evening pack
    Mingle,      // somebody makes a present to each guest, or wants to be his friend, or no longer
    Die,         // before the `number`th next step reaches the disk
    // Of phones that share a host:
    Kill,
    Start,
    Meet,  // the answer says whether all others have come to the meeting of this `number`, too
  };
  What what;
  double number = 0;
};
