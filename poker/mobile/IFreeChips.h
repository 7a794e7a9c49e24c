#pragma once

#include "runtime/Event.h"

namespace poker {

// Asking for free chips, as screens see it. It says `AskChipsEvent::ABILITY_CHANGED`.
class AskChipsData : public rt::EventDispatcher {
  RT_CLASS(AskChipsData, EventDispatcher)
 public:
  virtual bool canAsk() const { return false; }    // now
  virtual int32_t timeToAsk() const { return 0; }  // seconds to wait
  virtual int32_t amount() const { return 0; }     // that the player would get
  virtual void ask() {}
};

// The bank asks whether there are free chips for the player.
class IFreeChips {
 public:
  virtual rt::Ref<AskChipsData> askChipsData() { return nullptr; }  // null for whoever has enough

 protected:
  ~IFreeChips() = default;
};

}  // namespace poker
