#pragma once

#include <optional>

#include "runtime/Geometry.h"
#include "ui/scene/Image.h"

namespace poker {

// A picture that is turned about its middle, and may go on turning by itself while it is seen.
class RotatedImage : public ui::Image {
  RT_CLASS(RotatedImage, Image)
 public:
  explicit RotatedImage(const rt::Ref<ui::SubTexture>& texture = nullptr) : Image(texture) {}
  static void describe(rt::Members<RotatedImage>& members);

  const rt::Point& pivotPoint() const { return pivotPoint_; }  // of the first texture, from its corner

  // In degrees. The one that was set last holds alone.
  double rotation() const { return rotation_; }
  void setRotation(double degrees);
  double rotationY() const { return rotationY_; }  // about the upright axis
  void setRotationY(double degrees);

  double speed() const { return speed_; }  // degrees a second
  void setSpeed(double speed);

  using Resting = RotatedImage;
  void preRender(int time) override;
  void validateImagePos() override;

 protected:
  void assemble() override;

 private:
  void turn(void (rt::Matrix3D::*axis)(double), double degrees);

  rt::Point pivotPoint_;
  rt::Matrix3D localTransform_;
  rt::Matrix3D matrixTransform_;  // the same on the stage
  double rotation_ = 0;
  double rotationY_ = 0;
  double speed_ = 0;
  std::optional<int> lastTime_;
};

}  // namespace poker
