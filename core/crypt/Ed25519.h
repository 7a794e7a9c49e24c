#pragma once

#include <string_view>

namespace core {

// Signatures of the game servers.
struct Ed25519 {
  Ed25519() = delete;

  // Key and signature are Base64. False also for what is neither.
  static bool verify(std::string_view publicKey, std::string_view text, std::string_view signature);
};

}  // namespace core
