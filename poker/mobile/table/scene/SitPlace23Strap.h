#pragma once

#include <cmath>

#include "ui/scene/Animation.h"
#include "ui/scene/Group.h"
#include "ui/scene/Image.h"

namespace poker {

// A ribbon with the rank that a player has reached in a seasonal game. It flashes when he rises.
class SitPlace23Strap : public ui::Group {
  RT_CLASS(SitPlace23Strap, Group)
 public:
  double level() const { return level_; }
  void setLevel(double level);  // from 1 to 16; NaN, or any other, for no ribbon

  void preRender(int time) override;
  using Resting = SitPlace23Strap;

 private:
  void assemble() override;
  void flash();
  void endFlash();

  double level_ = NAN;
  rt::Ref<ui::Image> strap_;
  rt::Ref<ui::Image> stroke_;
  rt::Ref<ui::Image> lights_;
  rt::Ref<ui::Animation> animation_;  // null unless it plays
};

}  // namespace poker
