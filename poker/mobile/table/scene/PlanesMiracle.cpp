#include "poker/mobile/table/scene/PlanesMiracle.h"

#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/resources/playSound.h"
#include "ui/core/SoundManager.h"
#include "ui/core/ZeltoUI.h"

namespace poker {

void PlanesMiracle::assemble() {
  AbstractAnimationGroup::assemble();
  for (const char* name : {"plane1", "plane2", "plane3"}) addPart(name, I::assets->plane_1());
}

void PlanesMiracle::fly(const std::function<void()>& callback, bool sound) {
  if (!isPlaying() && sound) playSound(Sounds::MAY9_PLANE, true);
  start(callback);
}

void PlanesMiracle::destroy() {
  AbstractAnimationGroup::destroy();
  ui::ZeltoUI::instance->soundManager()->stopSound(Sounds::MAY9_PLANE);
}

}  // namespace poker
