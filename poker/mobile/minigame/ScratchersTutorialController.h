#pragma once

#include "core/utils/Bag.h"
#include "poker/mobile/minigame/ScratchersPopup.h"

namespace poker {

// Leads a player through his first free card, once: it shows him the card, lights cells until he scratches them, and
// then the button for the next one. Other tabs wait meanwhile.
class ScratchersTutorialController : public rt::EventDispatcher {
  RT_CLASS(ScratchersTutorialController, EventDispatcher)
 public:
  static constexpr const char* STORAGE_KEY = "scratchers_tutorial";

  ScratchersTutorialController(const rt::Ref<ScratchersPopup>& popup, const rt::Ref<ScratchersData>& data)
      : popup_(popup), data_(data) {}

  bool running() const { return step_ > 0; }
  void drop();  // the next opening begins again

 private:
  void assemble() override;
  void check();
  void next();
  void run();
  void showCard();
  void waitForScratch();
  void waitForResult();
  void waitForNext();
  void onClosed();

  rt::Weak<ScratchersPopup> popup_;
  const rt::Ref<ScratchersData> data_;
  core::Bag waiting_;  // until it can begin
  core::Bag closing_;
  core::Bag stepBag_;  // of the present step
  int step_ = 0;       // from 1 to 4
};

}  // namespace poker
