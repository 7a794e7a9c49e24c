#pragma once

#include "ui/scene/Group.h"
#include "ui/scene/Image.h"

namespace poker {

// Pictures that turn together. Each is drawn through the group's matrix, so all stay in the batch of what lies around
// them: a table full of cards, each with a texture of its own, would take a draw call for every card.
class TurnedGroup : public ui::Group {
  RT_CLASS(TurnedGroup, Group)
 public:
  void render(int time) override;
  using Resting = TurnedGroup;

 protected:
  // Where the corners go, in pixels from the group's top left corner. All children are images.
  void turn(const rt::Matrix3D& transform);

 private:
  rt::Matrix3D transform_;
  rt::Matrix3D onStage_;
};

}  // namespace poker
