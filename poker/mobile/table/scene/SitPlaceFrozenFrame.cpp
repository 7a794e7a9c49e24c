#include "poker/mobile/table/scene/SitPlaceFrozenFrame.h"

#include <algorithm>
#include <cmath>

#include "ui/core/AssetManager.h"
#include "ui/core/ZeltoUI.h"

namespace poker {

void SitPlaceFrozenFrame::describe(rt::Members<SitPlaceFrozenFrame>& members) {
  members.property<&SitPlaceFrozenFrame::frameAlpha, &SitPlaceFrozenFrame::setFrameAlpha>("frameAlpha");
}

void SitPlaceFrozenFrame::assemble() {
  Group::assemble();
  add({ui(ice_, {.wide = 100, .high = 100}).image(ui::ZeltoUI::instance->assetManager()->getTexture("ny_frost"))});
  ice_->setAlpha(0);
  setVisible(false);
}

void SitPlaceFrozenFrame::setLevel(int32_t level) {
  if (level_ == level) return;
  level_ = level;
  if (level > 0) setVisible(true);
  const double target = std::min(1.0, 1.0 * level / MAX_FREEZE_LEVEL);
  const double grades = std::abs(target - frameAlpha_) * MAX_FREEZE_LEVEL;
  tween_ = rt::make<ui::Tween>(this, "frameAlpha", frameAlpha_, target, static_cast<int32_t>(TWEEN_TIME * grades), 0,
                               nullptr, ui::Completion(this, &SitPlaceFrozenFrame::onReached));
  tween_->start();
}

void SitPlaceFrozenFrame::setFrameAlpha(double alpha) {
  frameAlpha_ = alpha;
  ice_->setAlpha(alpha);
}

void SitPlaceFrozenFrame::preRender(int time) {
  if (const auto running = tween_) running->render(time);
  Group::preRender(time);
}

}  // namespace poker
