#pragma once

#include "poker/data/table/GameIndexData.h"
#include "ui/scene/Group.h"

namespace poker {

// The number of the hand above the pot, while hands are counted for a promotion.
class AnnyversaryHandCounter : public ui::Group {
  RT_CLASS(AnnyversaryHandCounter, Group)
 public:
  void setData(const rt::Ref<GameIndexData>& /*data*/) {}
};

}  // namespace poker
