#pragma once

#include "runtime/Event.h"

namespace poker {

// The base of what runs beside the screens: `construct` begins to listen, `destruct` takes everything back that it
// began. Whoever owns the controller calls both.
class AbstractController : public rt::EventDispatcher {
  RT_CLASS(AbstractController, EventDispatcher)
 public:
  enum class Start : uint8_t { Now, Later };
  explicit AbstractController(Start start = Start::Now) : start_(start) {}

  virtual void construct() {}
  virtual void destruct() {}

 protected:
  void assemble() override {
    if (start_ == Start::Now) construct();
  }

 private:
  Start start_;
};

}  // namespace poker
