#pragma once

#include "core/social/base/Component.h"
#include "runtime/Loop.h"

namespace social {

// Tells the messenger every ten minutes that the player is here, as long as he has the game in front.
class LumzoOnlineNotifier : public Component {
  RT_CLASS(LumzoOnlineNotifier, Component)
 public:
  void destroy() override;

 protected:
  void assemble() override;

 private:
  void send();
  void onBackground() { timer_.stop(); }
  void onForeground();

  int64_t lastTime_ = 0;
  rt::Alarm timer_;
};

}  // namespace social
