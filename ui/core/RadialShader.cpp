#include "ui/core/RadialShader.h"

#include "ui/core/AtlasTexture.h"

namespace ui {

namespace {

constexpr std::string_view RADIAL_VERTEX = R"(
  out vec2 uv;
  out vec2 at;
  vec4 place() {
    uv = in1.xy;
    at = in0.xy;
    return project(in0.xy);
  })";
constexpr std::string_view RADIAL_FRAGMENT = R"(
  in vec2 uv;
  in vec2 at;
  vec4 shade() {
    vec2 d = vec2(at.x - fc[0].x, fc[0].y - at.y);
    vec2 to = fc[1].xy;
    bool beforeTheStart = to.x > 0.0 && d.x < 0.0;
    bool behindTheEnd = to.x * d.y - to.y * d.x < 0.0 && d.x * to.x > 0.0;
    return beforeTheStart || behindTheEnd ? S(uv) * fc[0].z : S(uv);
  })";

}  // namespace

void RadialShader::updateConstants(double pivotX, double pivotY, double directionX, double directionY) {
  values_ = {pivotX, pivotY, directionX, directionY};
  constants_ = {static_cast<float>(pivotX),
                static_cast<float>(pivotY),
                static_cast<float>(rest_),
                0,
                static_cast<float>(directionX),
                static_cast<float>(directionY),
                0,
                0};
}

void RadialShader::uploadConstantsToGPU(rt::GpuDevice* context) {
  if (context) context->setFragmentConstants(0, constants_);
}

rt::GpuProgram* RadialShader::getProgram(const AtlasTexture& atlas) {
  return slot_.get(
      "RadialShader", atlas.texFlag,
      [&] { return std::string(Shader::sampling(atlas.premultiplied)) + std::string(RADIAL_FRAGMENT); }, RADIAL_VERTEX);
}

bool RadialShader::equal(const ICustomShader& other) const {
  auto* radial = dynamic_cast<const RadialShader*>(&other);
  return radial && radial->values_ == values_ && radial->rest_ == rest_;
}

}  // namespace ui
