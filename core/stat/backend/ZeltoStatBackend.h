#pragma once

#include "core/loader/UniLoader.h"
#include "core/stat/backend/StatBackend.h"

namespace core {

// Posts each batch as one JSON array. A batch that fails isn't sent again, and only the first failure in a row is
// reported.
class ZeltoStatBackend : public StatBackend {
 public:
  ZeltoStatBackend() : StatBackend(StatEvent::BACKEND_ZELTO, 100) {}
  void destroy() override;

 protected:
  void sendEvents(const Events& events) override;

 private:
  void onComplete(rt::Event& event);
  void onError(rt::Event& event);

  rt::Weak<UniLoader> loader_;  // of the latest request
  bool hasFailed_ = false;
};

}  // namespace core
