#include "poker/mobile/table/scene/TableBackgroundShader.h"

#include "ui/core/AtlasTexture.h"
#include "ui/core/ZeltoUI.h"

namespace poker {

namespace {

constexpr std::string_view FRAGMENT = R"(
  in vec2 uv;
  vec4 shade() {
    vec4 c = S(uv);
    float tint = fc[1].z * (c.a - fc[1].x);
    return vec4(c.rgb * (tint * fc[0].rgb + fc[1].y - tint), min(fc[1].z * c.a, fc[1].y));
  })";

}  // namespace

void TableBackgroundShader::setColor(uint32_t color, double strength) {
  if (color == 0) color = DEFAULT_COLOR;
  if (color == color_) return;
  color_ = color;
  apply(strength);
  ui::ZeltoUI::wake();
}

void TableBackgroundShader::apply(double strength) {
  auto channel = [&](int shift) { return static_cast<float>((color_ >> shift & 255) / 255.0 * strength); };
  constants_ = {channel(16), channel(8), channel(0), 0, 130 / 255.0f, 1, 2, 0};
}

void TableBackgroundShader::uploadConstantsToGPU(rt::GpuDevice* context) {
  if (context) context->setFragmentConstants(0, constants_);
}

rt::GpuProgram* TableBackgroundShader::getProgram(const ui::AtlasTexture& atlas) {
  return slot_.get("TableBGShader", atlas.texFlag,
                   [&] { return std::string(ui::Shader::sampling(atlas.premultiplied)) + std::string(FRAGMENT); });
}

bool TableBackgroundShader::equal(const ui::ICustomShader& other) const {
  auto* table = dynamic_cast<const TableBackgroundShader*>(&other);
  return table && table->color_ == color_;
}

}  // namespace poker
