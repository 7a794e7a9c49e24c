#pragma once

#include "core/xclient/XEvent.h"

namespace poker {

// What the server proxy tells: the merged events of its lines under the types of `XEvent`, each message under its name,
// and each error under "@" and its name.
class XProxyDataEvent : public core::XEvent {
  RT_CLASS(XProxyDataEvent, core::XEvent)
 public:
  static constexpr const char* RECOVERED = "XProxyDataEventRecovered";  // the interrupted game goes on

  using XEvent::XEvent;

  std::string backend;         // of messages and errors: the id of the server that sent them
  bool masterIsAlive = false;  // of merged events: the line to the main server stands

  // Of `ESTABLISHED`.
  bool establishedAfterGlobalConnectionLost = false;  // the main line was down before
  bool recoverySentButRejected = false;               // the server doesn't put the player back to his table
};

}  // namespace poker
