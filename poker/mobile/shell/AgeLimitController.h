#pragma once

#include <functional>

#include "core/shared/SharedInstance.h"
#include "poker/mobile/AbstractController.h"
#include "poker/mobile/shell/loading/LoadScreen.h"

namespace poker {

// Lets nobody in who is younger than the game's makers allow in his language. It asks once and remembers the answer;
// who was refused may answer again after four hours.
class AgeLimitController : public AbstractController {
  RT_CLASS(AgeLimitController, AbstractController)
 public:
  using Decision = std::function<void()>;
  AgeLimitController(rt::Ref<LoadScreen> screen, Decision pass, Decision refuse)
      : AbstractController(Start::Later),
        screen_(std::move(screen)),
        pass_(std::move(pass)),
        refuse_(std::move(refuse)) {}

  void checkAge(const rt::Value& limits);  // by language, "de"; those without one let everybody in

 private:
  void ask();
  void onAnswer(uint32_t age);

  rt::Ref<LoadScreen> screen_;
  Decision pass_;
  Decision refuse_;
  rt::Ref<core::SharedInstance> store_ = rt::make<core::SharedInstance>("TVL_GAME_AGE_CONTROL", "/");
  uint32_t minimumAge_ = 0;
};

}  // namespace poker
