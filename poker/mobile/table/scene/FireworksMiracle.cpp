#include "poker/mobile/table/scene/FireworksMiracle.h"

#include "core/utils/ArrayUtils.h"
#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/resources/playSound.h"
#include "poker/mobile/table/scene/SitPlaces.h"
#include "ui/core/SoundManager.h"
#include "ui/core/ZeltoUI.h"

namespace poker {

namespace {

constexpr rt::Point POSITIONS[] = {{-120, -55}, {-120, 55}, {120, -55}, {120, 55}};  // from the middle of the table

ui::Color anyColor() {
  static const std::vector<ui::Color> COLORS = {{0, 1, 0xE9 / 255.0}, {1, 0, 0x46 / 255.0}, {1, 0xFC / 255.0, 0}};
  return core::ArrayUtils::getRandomElement(COLORS);
}

}  // namespace

void FireworkPattern2::assemble() {
  AbstractAnimationGroup::assemble();
  place({.width = 131, .height = 133});
  addPart("firework", I::assets->asset_big_firework());
}

void FireworksMiracle::start(const std::function<void()>& callback, bool sound) {
  if (burst_) return;
  callback_ = callback;
  sound_ = sound;
  count_ = 0;
  addChild(ui(burst_));
  next();
}

void FireworksMiracle::next() {
  if (count_ == std::size(POSITIONS)) {
    if (const auto callback = std::exchange(callback_, nullptr)) callback();
    return;
  }
  const rt::Point& at = POSITIONS[count_++];
  burst_->place({.centerX = static_cast<int32_t>(at.x + SitPlaces::TABLE_POS.x),
                 .centerY = static_cast<int32_t>(at.y + SitPlaces::TABLE_POS.y)});
  burst_->setMultiplyColor(anyColor());
  burst_->start([this] { next(); });
  if (sound_) playSound(Sounds::NY_FIREWORK);
}

void FireworksMiracle::destroy() {
  if (!burst_) return;
  callback_ = nullptr;
  ui::ZeltoUI::instance->soundManager()->stopSound(Sounds::NY_FIREWORK);
  std::exchange(burst_, nullptr)->removeFromParent();
}

void FireworksMiracle::onRemoveFromStage() {
  Group::onRemoveFromStage();
  destroy();
}

}  // namespace poker
