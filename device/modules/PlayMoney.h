#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "runtime/Value.h"

namespace device {

// A purchase that nobody has finished yet.
struct PlayPurchase {
  std::string id;
  std::string product;
  std::string payload;
  double date = 0;  // seconds since 1970

  // What the game host gets. It says that the money was none, so only the host at home takes it.
  std::string receipt() const;
};

// The store of the player's own computer, which takes play money. What was paid stays on disk until it is finished, as
// a store must keep it. It asks a cent less than the server, so that one sees whose prices are shown.
struct PlayMoney {
  PlayMoney() = delete;

  enum class Mode : uint8_t { Closed, Selling, Cancelling, Failing, Silent };
  static inline Mode mode = Mode::Closed;
  // Of the command line: "", "cancel" or "fail". Throws for anything else.
  static void open(std::string_view how);

  static double priceOf(std::string_view product);  // 4.99 of "chips.5"
  static PlayPurchase buy(const std::string& product, const std::string& payload = {});
  static std::vector<PlayPurchase> unfinished();
  static void finish(const std::string& id);
};

}  // namespace device
