#pragma once

#include "ui/core/SubTexture.h"

namespace ui {

// Shows a texture.
class IImage {
 public:
  virtual ~IImage() = default;
  virtual const rt::Ref<SubTexture>& texture() const = 0;
  virtual void setTexture(const rt::Ref<SubTexture>& texture) = 0;
};

}  // namespace ui
