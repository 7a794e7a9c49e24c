#pragma once

#include <array>
#include <cstdint>

#include "ui/core/ICustomShader.h"
#include "ui/core/Shader.h"

namespace poker {

// Draws the picture of a table and tints its cloth. The picture's alpha says where: below 0.5 it fades out, at 130/255
// it is drawn as it is, and from there up to 1 it takes more and more of the colour.
class TableBackgroundShader : public ui::ICustomShader {
 public:
  static constexpr uint32_t DEFAULT_COLOR = 0x4FAF34;

  TableBackgroundShader() { apply(1); }

  // 0xRRGGBB; 0 stands for the default. The present colour changes nothing, whichever way it was set.
  uint32_t color() const { return color_; }
  void setColor(uint32_t color) { setColor(color, 1); }
  // For colours as they shall look on the finished table: brighter by the shade of the cloth.
  void setRealColor(uint32_t color) { setColor(color, 1.5454); }

  void uploadConstantsToGPU(rt::GpuDevice* context) override;
  bool isSteady() const override { return true; }
  rt::GpuProgram* getProgram(const ui::AtlasTexture& atlas) override;
  bool equal(const ui::ICustomShader& other) const override;

 private:
  void setColor(uint32_t color, double strength);
  void apply(double strength);

  uint32_t color_ = DEFAULT_COLOR;
  std::array<float, 8> constants_{};
  ui::ShaderSlot slot_;
};

}  // namespace poker
