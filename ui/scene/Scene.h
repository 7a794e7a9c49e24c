#pragma once

#include "ui/core/TouchTarget.h"

namespace ui {

// The root of the tree.
class Scene : public TouchTarget {
  RT_CLASS(Scene, TouchTarget)
 public:
  Scene(int /*width*/, int /*height*/) {}

  virtual void preRender(int /*time*/) {}
  virtual void render(int /*time*/) {}
  bool wasChanged() const { return wasChanged_; }
  virtual void setWasChanged(bool value) { wasChanged_ = value; }
  virtual TouchTarget* getNodeUnderMouse(int /*x*/, int /*y*/) { return nullptr; }

 private:
  bool wasChanged_ = true;
};

}  // namespace ui
