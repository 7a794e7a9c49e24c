#pragma once

#include <cstdint>

#include "runtime/Event.h"

namespace poker {

// The support desk, for whoever shows a way to it: questions with answers, and a conversation with the staff.
class ISupportDesk {
 public:
  static inline ISupportDesk* current = nullptr;  // none without a key: then no way leads there

  virtual void showFAQs() = 0;
  virtual void showConversation() = 0;
  virtual int32_t getNotificationCount() const = 0;  // answers that the player hasn't read
  virtual rt::EventDispatcher& events() = 0;         // says `Event::CHANGE` once these are known

 protected:
  ~ISupportDesk() = default;
};

}  // namespace poker
