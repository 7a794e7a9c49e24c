#pragma once

#include "poker/core/service/Initializer_.h"
#include "poker/mobile/shell/DeepLinkingController.h"

namespace poker {

// Tells the game host also which device it is, and the gifts which categories the shop shows.
class Initializer : public Initializer_ {
  RT_CLASS(Initializer, Initializer_)
 public:
  Initializer();

 protected:
  void customizeSendStartData(rt::Map& fields) override;
  bool wasLinkFollowed() const override { return DeepLinkingController::wasLaunchFollowed(); }
};

}  // namespace poker
