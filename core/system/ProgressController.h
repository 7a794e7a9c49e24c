#pragma once

#include <cstdint>
#include <string>

#include "runtime/Event.h"

namespace core {

// Watches the loading phase of a start and sends its statistics. It is armed when the server's start-up information is
// there and disarmed by the first connection. In between, 35 seconds without any progress are reported as a failed
// start.
struct ProgressController {
  ProgressController() = delete;

  static constexpr int TIMEOUT = 35000;
  static constexpr int NOT_READY_TIMEOUT = 5000;
  static constexpr const char* UNDEF = "undef";
  static inline bool sendNotReadyTime = false;  // reports every five seconds that the start isn't over

  static void init();
  static void progress();        // something is being loaded
  static void xClientConnect();  // the game server answered
  static void fail(const std::string& reason);
  static void packetLoss();
  static void visualReady(const rt::Ref<rt::Map>& extra = nullptr);  // the player can play
  // How long the server took to answer, in milliseconds; the mean of each window (seconds) goes out.
  static void ping(uint32_t time, int window = 30);
  static uint32_t initTime();  // milliseconds from the program's start to the last arming
};

}  // namespace core
