#pragma once

#include "poker/mobile/lobby/LobbyPanel.h"
#include "ui/scene/Animation.h"
#include "ui/scene/Scale9Image.h"

namespace poker {

// Shows a new player where to begin: all but the play button lies in the dark, and light runs around that one. It takes
// every touch; whoever shows it asks `playButton` whether it was hit.
class LobbyPlayButtonLight : public ui::Group {
  RT_CLASS(LobbyPlayButtonLight, Group)
 public:
  void init(const LobbyPanel& lobby) { lobby_ = &lobby; }

  void showLight();  // from where the light has stopped
  void hideLight() { setIncludeAndVisible(false); }
  void destroy();

  ui::Button* playButton() const { return playButton_.get(); }

  void preRender(int time) override;
  using Resting = LobbyPlayButtonLight;

 private:
  void assemble() override;
  void startAnimation();
  void placeOverButton();

  const LobbyPanel* lobby_ = nullptr;  // which lives as long as the view around both
  rt::Ref<ui::Group> bordersGroup_;
  rt::Ref<ui::Scale9Image> brd_;
  rt::Ref<ui::Scale9Image> brd1_;
  rt::Ref<ui::Scale9Image> brd2_;
  rt::Ref<ui::Scale9Image> brd3_;
  rt::Ref<ui::Button> playButton_;
  rt::Ref<ui::Animation> animation_;
};

}  // namespace poker
