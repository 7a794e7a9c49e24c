#pragma once

#include "core/utils/Bag.h"
#include "poker/mobile/AbstractController.h"
#include "poker/mobile/minigame/ScratchersPopup.h"

namespace poker {

// Plays the sounds of the scratch cards' popup, except that of a scratching finger.
class ScratchersSoundController : public AbstractController {
  RT_CLASS(ScratchersSoundController, AbstractController)
 public:
  ScratchersSoundController(const rt::Ref<ScratchersData>& data, const rt::Ref<ScratchersPopup>& popup)
      : AbstractController(Start::Later), data_(data), popup_(popup) {}
  void construct() override;
  void destruct() override { bag_.empty(); }

 private:
  void onBuy();
  void onWasted(rt::Event& event);
  void onNext();
  void onScratching();
  void onTab();

  const rt::Ref<ScratchersData> data_;
  const rt::Weak<ScratchersPopup> popup_;
  core::Bag bag_;
};

}  // namespace poker
