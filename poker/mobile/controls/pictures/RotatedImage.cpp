#include "poker/mobile/controls/pictures/RotatedImage.h"

#include "ui/core/ZeltoUI.h"

namespace poker {

void RotatedImage::describe(rt::Members<RotatedImage>& members) {
  members.property<&RotatedImage::rotation, &RotatedImage::setRotation>("rotation");
  members.property<&RotatedImage::rotationY, &RotatedImage::setRotationY>("rotationY");
}

void RotatedImage::assemble() {
  isRotated_ = true;
  Image::assemble();
  if (texture()) pivotPoint_ = {texture()->width / 2.0, texture()->height / 2.0};
}

void RotatedImage::setRotation(double degrees) {
  if (rotation_ == degrees) return;
  rotation_ = degrees;
  turn(&rt::Matrix3D::appendRotationZ, degrees);
}

void RotatedImage::setRotationY(double degrees) {
  if (rotationY_ == degrees) return;
  rotationY_ = degrees;
  turn(&rt::Matrix3D::appendRotationY, degrees);
}

void RotatedImage::turn(void (rt::Matrix3D::*axis)(double), double degrees) {
  localTransform_.identity();
  localTransform_.appendTranslation(-pivotPoint_.x, -pivotPoint_.y, 0);
  (localTransform_.*axis)(degrees);
  localTransform_.appendTranslation(pivotPoint_.x, pivotPoint_.y, 0);
  validateImagePos();
  setWasChanged(true);
}

void RotatedImage::setSpeed(double speed) {
  if (speed_ == speed) return;
  speed_ = speed;
  lastTime_.reset();
  ui::ZeltoUI::wake();
}

void RotatedImage::preRender(int time) {
  if (speed_ == 0 || !visible()) return;
  if (lastTime_) setRotation(rotation_ + speed_ * ui::ZeltoUI::between(*lastTime_, time) / 1000);
  lastTime_ = time;
  ui::ZeltoUI::wake();
}

void RotatedImage::validateImagePos() {
  Image::validateImagePos();
  matrixTransform_.identity();
  matrixTransform_.appendTranslation(-xGlobal(), -yGlobal(), 0);
  matrixTransform_.append(localTransform_);
  matrixTransform_.appendTranslation(xGlobal(), yGlobal(), 0);
  renderQuad().setTransform(&matrixTransform_);
  std::optional<rt::Rectangle> clip;
  if (const ui::ClipRect* c = clipRect()) {
    clip = rt::Rectangle(c->x1, c->y1, c->x2 - c->x1, c->y2 - c->y1);
  }
  renderQuad().setClipRect(clip);
}

}  // namespace poker
