#pragma once

#include "poker/mobile/controls/avatar/AvatarLevel.h"
#include "poker/mobile/table/scene/SitPlaceFrozenFrame.h"

namespace poker {

// The avatar at a seat, with the dealer's button and a frame for who would get a respect.
class GameAvatarSmall : public AvatarLevel {
  RT_CLASS(GameAvatarSmall, AvatarLevel)
 public:
  GameAvatarSmall() : AvatarLevel(BORDER_SMALL_DP) {}

  void setSelectorVisible(bool visible) { selector_->setVisible(visible); }
  void setDealerIconVisible(bool visible) { dealerIcon_->setIncludeAndVisible(visible); }

  SitPlaceFrozenFrame* frozenFrame() const { return nullptr; }  // seats show no ice

  void setAlpha(double alpha) override;  // the dealer's button stays

  // Whoever listens for taps decides what they do.
  void touchEnd(bool inside) override;

 protected:
  void assemble() override;

 private:
  rt::Ref<ui::Image> selector_;
  rt::Ref<ui::Image> dealerIcon_;
};

}  // namespace poker
