#pragma once

#include "poker/mobile/controls/pictures/TurnedGroup.h"

namespace poker {

// A card that lies face down: on its way from the croupier, in the fan beside a player, on its way back. It turns about
// its middle.
class ClosedCard : public TurnedGroup {
  RT_CLASS(ClosedCard, TurnedGroup)
 public:
  explicit ClosedCard(int32_t index);  // which card of its player, from 0 to 3
  static void describe(rt::Members<ClosedCard>& members);

  // ---- Its place in the fan, in dp and degrees

  const rt::Point& offset() const;
  double finalRotation() const;
  int32_t visibleIndex() const;  // among the cards that lie there already

  double rotation() const { return rotation_; }
  void setRotation(double degrees);

  bool ny() const { return snow_ != nullptr; }  // the back of the holidays
  void setNy(bool isOn);

 private:
  void assemble() override;

  const int32_t index_;
  rt::Ref<ui::Image> image_;
  rt::Ref<ui::Image> snow_;  // null but in the holidays
  double rotation_ = 0;
};

}  // namespace poker
