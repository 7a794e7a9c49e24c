#pragma once

#include "poker/mobile/table/scene/AbstractAnimationGroup.h"

namespace poker {

// Snow that covers the closed cards of a seat for a moment. At its label they get another back.
class NYCardAnimation : public AbstractAnimationGroup {
  RT_CLASS(NYCardAnimation, AbstractAnimationGroup)
 public:
  NYCardAnimation() : AbstractAnimationGroup("nyCard") {}

 private:
  void assemble() override {
    AbstractAnimationGroup::assemble();
    addPart("snow", texture("ny_snowball"));
  }
};

}  // namespace poker
