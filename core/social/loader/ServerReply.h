#pragma once

#include <functional>
#include <string>

#include "core/loader/JSONLoader.h"

namespace social {

// How the game host answered a request. Loaders judge nothing; whoever must tell success from failure asks here, when
// the loader has completed or failed.
//
//   ServerReply reply(*loader);
//   if (!reply) return showError(reply.error);
//   show(reply.data["gifts"]);
struct ServerReply {
  enum class Outcome : uint8_t { Good, Refused, Lost };

  static constexpr const char* LOST = "load.failed";

  explicit ServerReply(core::JSONLoader& loader);

  Outcome outcome;
  std::string error;          // the server's code, or `LOST`
  rt::Value data;             // whatever JSON came, also of a refusal; else an empty map
  bool isEmpty;               // there was no text at all, which is good enough for most
  core::Changes::Mark asked;  // what has been noted since is newer

  explicit operator bool() const { return outcome == Outcome::Good; }
};

// Runs once when the request has ended. The loader owns the function, which may keep alive whoever waits.
void onReply(core::JSONLoader& loader, const std::function<void(const ServerReply&)>& done);

}  // namespace social
