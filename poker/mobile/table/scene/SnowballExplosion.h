#pragma once

#include "poker/mobile/table/scene/AbstractAnimationGroup.h"

namespace poker {

// Where a respect hits whom it was thrown at.
class SnowballExplosion : public AbstractAnimationGroup {
  RT_CLASS(SnowballExplosion, AbstractAnimationGroup)
 public:
  SnowballExplosion() : AbstractAnimationGroup("snowball") {}

 private:
  void assemble() override {
    AbstractAnimationGroup::assemble();
    addPart("snow", texture("ny_snowball"));
  }
};

}  // namespace poker
