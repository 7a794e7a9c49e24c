#pragma once

#include "ui/scene/ParallaxGroup.h"

namespace poker {

// The ground of the lobby: a pattern, with light on it. It stands out over the group's edges.
class Background : public ui::Group {
  RT_CLASS(Background, Group)
 protected:
  void assemble() override;
};

// The same, moved a little as the device tilts.
class ParallaxBackground : public ui::ParallaxGroup {
  RT_CLASS(ParallaxBackground, ParallaxGroup)
 protected:
  void assemble() override;
};

}  // namespace poker
