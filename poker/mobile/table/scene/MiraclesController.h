#pragma once

#include "poker/data/effect/EffectData.h"
#include "poker/mobile/AbstractController.h"

namespace poker {

class GameView;

// Starts and ends the effects of the feasts at one table.
class MiraclesController : public AbstractController {
  RT_CLASS(MiraclesController, AbstractController)
 public:
  explicit MiraclesController(GameView& /*view*/) {}
  void miracle(bool /*show*/, const rt::Ref<EffectData>& /*effect*/, bool /*live*/ = false) {}
  void update(const rt::Ref<EffectData>& /*effect*/) {}
};

}  // namespace poker
