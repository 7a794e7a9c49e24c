#pragma once

#include <array>

#include "ui/core/ICustomShader.h"
#include "ui/core/Shader.h"

namespace ui {

// Sends colours through a matrix. `instance` takes all colour away; let everything grey share it, so that it is drawn
// together.
class GrayScaleShader : public ICustomShader {
 public:
  // Rows for red, green, blue and alpha: four factors of the same and an offset from 0 to 255.
  using Matrix = std::array<double, 20>;

  static constexpr Matrix IDENTITY = {1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0, 0, 0, 0, 0, 1, 0};

  GrayScaleShader();
  static const rt::Ref<GrayScaleShader>& instance();

  // Each acts on the colours that the former ones give.
  void adjustSaturation(double change);  // -1: grey, 0: as it is
  void adjustHue(double halfTurns);
  void concat(const Matrix& next);

  void uploadConstantsToGPU(rt::GpuDevice* context) override;
  bool isSteady() const override { return true; }
  rt::GpuProgram* getProgram(const AtlasTexture& atlas) override;
  bool equal(const ICustomShader& other) const override { return &other == this; }

 private:
  Matrix matrix_ = IDENTITY;
  std::array<float, 24> constants_{};  // four rows of factors, the offsets, the least colour
  ShaderSlot slot_;
};

}  // namespace ui
