#pragma once

namespace poker {

// When the player may be asked for a rating in the store, and what he has answered. It belongs to the device.
struct RateSharedInstance {
  RateSharedInstance() = delete;

  static bool needStartController();     // he has neither rated the game nor refused for good
  static bool canShowRatePopup();        // the time has come
  static double getNextShowDeltaTime();  // milliseconds until then, below 0 afterwards; -1 where it never comes

  static void setLater();  // asks again in one, two, and from then on three days
  static void setNever();
  static void setRated();
};

}  // namespace poker
