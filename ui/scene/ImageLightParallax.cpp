#include "ui/scene/ImageLightParallax.h"

#include <cmath>
#include <numbers>

#include "ui/core/ZeltoUI.h"

namespace ui {

namespace {

const BlendMode3D BLEND_MODE("NORMAL_1", rt::BlendFactor::SourceAlpha, rt::BlendFactor::OneMinusSourceAlpha);

}  // namespace

ImageLightParallax::ImageLightParallax(const rt::Ref<SubTexture>& diffuse, const rt::Ref<SubTexture>& normalMap,
                                       double specularLevel, double specularPower,
                                       const rt::Ref<SubTexture>& disabledTexture)
    : diffuseTexture_(diffuse),
      normalMap_(normalMap),
      disabledTexture_(disabledTexture),
      shader_(rt::make<PhongShader>()),
      specularLevel_(specularLevel),
      specularPower_(specularPower) {}

void ImageLightParallax::describe(rt::Members<ImageLightParallax>& members) {
  members.property<&ImageLightParallax::specularLevel, &ImageLightParallax::setSpecularLevel>("specularLevel");
  members.property<&ImageLightParallax::specularPower, &ImageLightParallax::setSpecularPower>("specularPower");
}

void ImageLightParallax::assemble() {
  Image::assemble();
  setBlendMode(&BLEND_MODE);
  setTexture(diffuseTexture_);
  shader_->updateMaps(diffuseTexture_, normalMap_);
  updateAccelerometerActivity();
}

AccelerometerManager& ImageLightParallax::accelerometer() { return *ZeltoUI::instance->accelerometerManager(); }

// ---- On and off

void ImageLightParallax::setEnableParallax(bool enable) {
  enableParallax_ = enable;
  updateAccelerometerActivity();
}

void ImageLightParallax::updateAccelerometerActivity() {
  isLit_ = enableParallax_ && accelerometer().available();
  if (isLit_ || disabledTexture_) Image::setTexture(isLit_ ? diffuseTexture_ : disabledTexture_);
  setCustomShader(isLit_ ? shader_ : nullptr);
  updateParallax();
}

void ImageLightParallax::onAddToStage() {
  Image::onAddToStage();
  accelerometer().listen(AccelerometerManager::ACTIVATED, this, &ImageLightParallax::updateAccelerometerActivity);
  accelerometer().listen(AccelerometerManager::DEACTIVATED, this, &ImageLightParallax::updateAccelerometerActivity);
  updateListening();
  updateAccelerometerActivity();
}

void ImageLightParallax::onRemoveFromStage() {
  accelerometer().unlisten(AccelerometerManager::ACTIVATED, this, &ImageLightParallax::updateAccelerometerActivity);
  accelerometer().unlisten(AccelerometerManager::DEACTIVATED, this, &ImageLightParallax::updateAccelerometerActivity);
  updateListening();
  isLit_ = false;
  setCustomShader(nullptr);
  Image::onRemoveFromStage();
}

void ImageLightParallax::setVisible(bool visible) {
  Image::setVisible(visible);
  updateListening();
}

void ImageLightParallax::setIncludeInLayout(bool include) {
  Image::setIncludeInLayout(include);
  updateListening();
}

void ImageLightParallax::updateListening() {
  if (visible() && includeInLayout() && hasStage()) {
    accelerometer().listenAccelerometer(this, &ImageLightParallax::onSample);
  } else {
    accelerometer().unlistenAccelerometer(this, &ImageLightParallax::onSample);
  }
}

void ImageLightParallax::onSample(rt::AccelerometerEvent& event) {
  if (event.timestamp - accelerometer().lastTimestamp() < minUpdateInterval) updateParallax();
}

// ---- Light

void ImageLightParallax::setSpecularLevel(double level) {
  if (specularLevel_ == level) return;
  specularLevel_ = level;
  updateParallax();
}

void ImageLightParallax::setSpecularPower(double power) {
  if (specularPower_ == power) return;
  specularPower_ = power;
  updateParallax();
}

void ImageLightParallax::updateParallax() {
  if (!isLit_) return;
  const double x = accelerometer().accelerationX();
  const double y = accelerometer().accelerationY();
  const double z = std::sqrt(std::abs(1 - x * x - y * y));
  auto angle = [](double opposite, double adjacent) {
    const double quotient = opposite / adjacent;
    return std::isnan(quotient) ? 0 : std::atan(quotient);
  };
  double azimuth = angle(y, x) + (x < 0 ? std::numbers::pi : 0);
  double tilt = angle(std::hypot(x, y), z) - 1;

  if (useLightFollow_) {
    auto follow = [](double& now, double& resting) {
      constexpr double STEP = 0.004;
      if (std::abs(now - resting) > 0.01) resting += now > resting ? STEP : -STEP;
      now -= resting;
    };
    follow(azimuth, restingAzimuth_);
    follow(tilt, restingTilt_);
  }
  rt::Point3D light{std::sin(tilt) * std::cos(azimuth), std::sin(tilt) * std::sin(azimuth),
                    -std::max(std::abs(std::cos(tilt)), 0.3)};
  shader_->updateConstants(specularLevel_, specularPower_, light);
  invalidate();
}

// ---- Textures

void ImageLightParallax::setNormalMap(const rt::Ref<SubTexture>& map) {
  if (normalMap_ == map) return;
  normalMap_ = map;
  if (map) shader_->updateMaps(diffuseTexture_, map);
  setWasChanged(true);
}

void ImageLightParallax::setDisabledTexture(const rt::Ref<SubTexture>& texture) {
  if (disabledTexture_ == texture) return;
  disabledTexture_ = texture;
  if (!accelerometer().available()) Image::setTexture(texture);
}

void ImageLightParallax::setTexture(const rt::Ref<SubTexture>& texture) {
  diffuseTexture_ = texture;
  Image::setTexture(texture);
}

void ImageLightParallax::render(int time) {
  if (texture() && normalMap_) Image::render(time);
}

}  // namespace ui
