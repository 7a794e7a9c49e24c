#include "poker/mobile/controls/pictures/TurnedGroup.h"

namespace poker {

void TurnedGroup::turn(const rt::Matrix3D& transform) {
  if (transform_ == transform) return;
  transform_ = transform;
  setWasChanged(true);
}

void TurnedGroup::render(int time) {
  const bool isTurned = transform_ != rt::Matrix3D();
  if (isTurned) {
    onStage_.identity();
    onStage_.appendTranslation(-xGlobal(), -yGlobal(), 0);
    onStage_.append(transform_);
    onStage_.appendTranslation(xGlobal(), yGlobal(), 0);
  }
  for (const auto& child : ownChildren()) {
    static_cast<ui::Image&>(*child).renderQuad().setTransform(isTurned ? &onStage_ : nullptr);
  }
  Group::render(time);
}

}  // namespace poker
