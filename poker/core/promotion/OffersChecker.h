#pragma once

#include "poker/core/service/CoreServiceComponent.h"
#include "poker/data/proxy/Callback.h"

namespace poker {

// Asks the game server again and again whether the player has fulfilled the task of an offer. What is complete follows
// as an announcement.
class OffersChecker : public CoreServiceComponent {
  RT_CLASS(OffersChecker, CoreServiceComponent)
 public:
  static constexpr double AUTOCHECK = 120000;  // milliseconds since the last check, whoever wanted it

  // At once. Nothing happens, to the callback either, before the first connection and after the end.
  void serverCheck(const rt::Ref<Callback>& callback = nullptr);

 protected:
  void initializeLately_() override;
  void destroy_() override;

 private:
  void check() { serverCheck(); }

  bool isReady_ = false;
  rt::Alarm alarm_;
};

}  // namespace poker
