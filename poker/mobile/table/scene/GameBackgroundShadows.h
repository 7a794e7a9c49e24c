#pragma once

#include "ui/scene/Group.h"

namespace poker {

// The soft shadow on the ground, around the table and below it. It is cut from one picture, so that its middle can go
// with the table.
class GameBackgroundShadows : public ui::Group {
  RT_CLASS(GameBackgroundShadows, Group)
 public:
  explicit GameBackgroundShadows(const rt::Point& tablePosition = {}) : tablePosition_(tablePosition) {}

  bool tableVisible() const { return center_->visible(); }
  void setTableVisible(bool visible) { center_->setVisible(visible); }

 private:
  void assemble() override;

  const rt::Point tablePosition_;  // dp from the middle of the ground
  rt::Ref<ui::Node> center_;
};

}  // namespace poker
