#pragma once

#include "ui/controls/SliderBase.h"

namespace poker {

// A slider whose thumb runs along an arc. Angles are degrees, clockwise from the top. The arc goes clockwise from the
// minimum to the maximum and doesn't cross the top.
class RadialSlider : public ui::SliderBase {
  RT_CLASS(RadialSlider, SliderBase)
 public:
  // Of the circle on which the centre of the thumb runs, in pixels; its centre from the slider's corner.
  int32_t radius() const { return radius_; }
  void setRadius(int32_t radius);
  const rt::Point& center() const { return center_; }
  void setCenter(const rt::Point& center);
  double minAngle() const { return minAngle_; }
  void setMinAngle(double degrees);
  double maxAngle() const { return maxAngle_; }
  void setMaxAngle(double degrees);

  // Whether a point of the stage lies in the circle, or at most `extra` pixels outside.
  bool isPointInside(int32_t x, int32_t y, int32_t extra = 0) const;

 protected:
  rt::Ref<ui::SliderProgressBar> getProgressBar() override;  // draws nothing
  rt::Ref<ui::SliderThumb> getThumb() override;
  void update() override;
  void onThumbChange() override;

  // Takes the value that belongs to an angle; and the angle of the present value.
  virtual void updateValue(double angle);
  virtual double calculateAngle() const;

  // From the slider's corner.
  rt::Point getPointOnCircleByAngle(double angle) const;

 private:
  double angleAt(double x, double y) const;

  int32_t radius_ = 0;
  rt::Point center_;
  double minAngle_ = 0;
  double maxAngle_ = 360;
};

}  // namespace poker
