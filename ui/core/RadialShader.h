#pragma once

#include <array>
#include <limits>

#include "ui/core/ICustomShader.h"
#include "ui/core/Shader.h"

namespace ui {

// Shows the sector from straight up clockwise to a direction, for round timers: with (sin a, cos a) a part a / 2 pi of
// the whole.
class RadialShader : public ICustomShader {
 public:
  explicit RadialShader(double rest = 0) : rest_(rest) {}  // the alpha of all beside the sector

  // The pivot in stage pixels; the direction of length 1, y upwards.
  void updateConstants(double pivotX, double pivotY, double directionX, double directionY);

  void uploadConstantsToGPU(rt::GpuDevice* context) override;
  rt::GpuProgram* getProgram(const AtlasTexture& atlas) override;
  bool equal(const ICustomShader& other) const override;

 private:
  static constexpr double UNSET = std::numeric_limits<double>::quiet_NaN();
  const double rest_;
  std::array<double, 4> values_{UNSET, UNSET, UNSET, UNSET};
  std::array<float, 8> constants_{};
  ShaderSlot slot_;
};

}  // namespace ui
