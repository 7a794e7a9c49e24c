#pragma once

#include <string>

#include "runtime/stage/Container.h"
#include "runtime/stage/Image.h"

namespace poker {

// A layer of the load screen as large as the screen, drawn once, when it is made.
class BaseDecoration : public rt::Container {
  RT_CLASS(BaseDecoration, rt::Container)
 public:
  // The density chooses the pictures.
  BaseDecoration(int width, int height, double density) : width_(width), height_(height), density_(density) {}

 protected:
  void assemble() override {
    Container::assemble();
    setMouseEnabled(false);
    setMouseChildren(false);
    render(width_, height_);
  }
  virtual void render(int width, int height) = 0;

  double density() const { return density_; }
  // One of `BackgroundsAssets`, on top of all others.
  rt::Image* makeBitmap(const std::string& name);

 private:
  int width_;
  int height_;
  double density_;
};

}  // namespace poker
