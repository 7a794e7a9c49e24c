#pragma once

namespace core {

// How alive the line to a game server is.
struct XSignalLevel {
  XSignalLevel() = delete;

  static constexpr int DISCONNECTED = 0;
  static constexpr int MODEM_1991 = 1;
  static constexpr int LOW = 2;
  static constexpr int MID = 3;
  static constexpr int HIGH = 4;
  static constexpr int list[] = {DISCONNECTED, MODEM_1991, LOW, MID, HIGH};
};

}  // namespace core
