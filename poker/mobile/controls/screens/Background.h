#pragma once

#include "ui/scene/Image.h"
#include "ui/scene/ParallaxGroup.h"

namespace poker {

// A skin that darkens what lies behind it, from 0 to 1.
rt::Ref<ui::Image> darkGround(double darkness);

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
