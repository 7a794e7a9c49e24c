#include "ui/core/PhongShader.h"

#include <algorithm>
#include <cmath>

namespace ui {

namespace {

constexpr std::string_view PHONG_FRAGMENT = R"(
  in vec2 uv;
  vec4 shade() {
    vec4 c = texture(s0, uv);
    vec4 map = texture(s1, uv * fc[1].w + fc[2].xy);
    vec2 slope = 2.0 * map.rg - 1.0;
    vec3 normal = normalize(vec3(slope, -sqrt(max(1.0 - dot(slope, slope), 0.0))));
    float light = pow(max(dot(fc[1].xyz, normal), 0.0), fc[0].w) * fc[0].z * map.b;
    return vec4(c.rgb + light, c.a);
  })";
constexpr rt::Sampling REPEATING[] = {{.repeat = true}, {.repeat = true}};

}  // namespace

void PhongShader::updateMaps(const rt::Ref<SubTexture>& diffuse, const rt::Ref<SubTexture>& normal) {
  diffuse_ = diffuse;
  normal_ = normal;
  scale_ = normal->atlasTexture->kx / diffuse->atlasTexture->kx;
  uOffset_ = normal->u0 - diffuse->u0 * scale_;
  vOffset_ = normal->v0 - diffuse->v0 * scale_;
  key_ = diffuse->atlasTexture->texFlag + "_" + normal->atlasTexture->texFlag;
  slot_ = {};
}

void PhongShader::updateConstants(double specularLevel, double specularPower, rt::Point3D& light) {
  if (light.z == 0 || std::isnan(light.z)) {
    light.z = -std::sqrt(std::max(0.0, 1 - light.x * light.x - light.y * light.y));
  }
  if (double length = std::hypot(light.x, light.y, light.z); length > 0) {
    light = {light.x / length, light.y / length, light.z / length};
  }
  level_ = specularLevel;
  power_ = specularPower;
  light_ = light;
}

void PhongShader::uploadConstantsToGPU(rt::GpuDevice* context) {
  if (!context) return;
  auto real = [](double value) { return static_cast<float>(value); };
  const float constants[] = {1,
                             0,
                             real(level_),
                             real(power_),
                             real(light_.x),
                             real(light_.y),
                             real(light_.z),
                             real(scale_),
                             real(uOffset_),
                             real(vOffset_),
                             0,
                             0};
  context->setFragmentConstants(0, constants);
  context->setTexture(1, normal_->atlasTexture->texture());
}

void PhongShader::clearGPU(rt::GpuDevice* context) { context->setTexture(1, nullptr); }

rt::GpuProgram* PhongShader::getProgram(const AtlasTexture&) {
  return slot_.get(
      "PhongShader", key_, [] { return std::string(PHONG_FRAGMENT); }, Shader::STD_VERTEX_SHADER, REPEATING);
}

bool PhongShader::equal(const ICustomShader& other) const {
  auto* phong = dynamic_cast<const PhongShader*>(&other);
  return phong && phong->level_ == level_ && phong->power_ == power_ && phong->normal_ == normal_ &&
         phong->uOffset_ == uOffset_ && phong->vOffset_ == vOffset_ && phong->light_ == light_;
}

}  // namespace ui
