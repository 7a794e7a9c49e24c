#pragma once

#include "core/event/AnyEvent.h"
#include "core/social/grifter/GrifterResponse.h"
#include "core/xclient/XEvent.h"

namespace social {

class GrifterEvent : public rt::Event {
  RT_CLASS(GrifterEvent, rt::Event)
 public:
  static constexpr const char* UPDATE = "update";

  explicit GrifterEvent(std::string_view type = UPDATE, const rt::Ref<GrifterResponse>& message = nullptr)
      : Event(type), response(message) {}

  const rt::Ref<GrifterResponse> response;
};

// Keeps the game server's last message about a personal offer, and dispatches a `GrifterEvent` for each one.
class GrifterController : public rt::EventDispatcher {
  RT_CLASS(GrifterController, rt::EventDispatcher)
 public:
  rt::Ref<GrifterResponse> response;  // null before the first
  bool loaded() const { return response != nullptr; }

 protected:
  void assemble() override;

 private:
  void onMainClient(core::AnyEvent& event);
  void onOffer(core::XEvent& event);
};

}  // namespace social
