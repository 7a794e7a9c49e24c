#pragma once

#include "ui/scene/Group.h"

namespace poker {

class GameView;

// What the feasts let fall or fly over the whole screen.
class MiraclesView : public ui::Group {
  RT_CLASS(MiraclesView, Group)
 public:
  void init(GameView& /*view*/) {}
  void setSlideProgress(double /*pixels*/) {}
};

}  // namespace poker
