#pragma once

#include <vector>

#include "ui/scene/Group.h"
#include "ui/scene/Scale9Image.h"
#include "ui/scene/Tweens.h"

namespace poker {

// Frames of light around a seat, each of which plays its rows of keyframes. It keeps the size that the seat had when it
// was made.
class SeatGlow : public ui::Group {
  RT_CLASS(SeatGlow, Group)
 public:
  SeatGlow(double seatWidth, double seatHeight) : seatWidth_(seatWidth), seatHeight_(seatHeight) {}  // dp

  // A new one, which the caller starts. It completes with the last of the frames.
  virtual rt::Ref<ui::BaseTween> createTween(const ui::Completion& completion) = 0;

 protected:
  // From one alpha to another, growing meanwhile by that factor. The delay counts from the row before.
  struct Row {
    int32_t delay = 0;
    int32_t duration = 0;
    double from = 0;
    double to = 0;
    double growth = 1;
  };
  static rt::Ref<ui::BaseTween> play(ui::Scale9Image& frame, std::initializer_list<Row> rows);
  // The seat's size times a factor and with a margin, in dp.
  rt::Ref<ui::Scale9Image> frame(const rt::Ref<ui::Scale9Textures>& texture, double factor, double margin,
                                 int32_t centerY = 0);

 private:
  const double seatWidth_;
  const double seatHeight_;
};

}  // namespace poker
