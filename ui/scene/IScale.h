#pragma once

namespace ui {

class IScale {
 public:
  virtual ~IScale() = default;
  virtual double scaleX() const = 0;
  virtual double scaleY() const = 0;
  virtual void setScaleX(double scale) = 0;
  virtual void setScaleY(double scale) = 0;
};

}  // namespace ui
