#include "poker/mobile/table/Loaders.h"

#include "poker/mobile/table/scene/SitPlaces.h"

namespace poker {

void Loaders::setMaxPlayers(int32_t count) {
  if (count == maxPlayers()) return;
  while (maxPlayers() > count) {
    clips_.back()->removeFromParent();
    clips_.pop_back();
  }
  while (maxPlayers() < count) {
    clips_.push_back(rt::make<LoadingClip>());
    addChild(clips_.back());
  }
  for (int32_t i = 0; i < count; ++i) {
    const rt::Point seat = seats_.getPlayersPosByIndex(i);
    clips_[static_cast<size_t>(i)]->setHorizontalCenterDp(static_cast<int32_t>(seat.x));
    clips_[static_cast<size_t>(i)]->setVerticalCenterDp(static_cast<int32_t>(seat.y));
  }
}

}  // namespace poker
