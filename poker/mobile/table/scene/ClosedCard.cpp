#include "poker/mobile/table/scene/ClosedCard.h"

#include <array>

#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "ui/core/AssetManager.h"
#include "ui/core/ZeltoUI.h"

namespace poker {

namespace {

struct Rest {
  int32_t visibleIndex;
  rt::Point offset;
  double rotation;
};
constexpr std::array<Rest, 4> FAN = {{{0, {-3, 2}, -20}, {1, {0, 0}, 0}, {0, {-6, 4}, -40}, {3, {3, 2}, 20}}};

}  // namespace

ClosedCard::ClosedCard(int32_t index) : index_(index) {}

void ClosedCard::describe(rt::Members<ClosedCard>& members) {
  members.property<&ClosedCard::rotation, &ClosedCard::setRotation>("rotation");
}

void ClosedCard::assemble() {
  TurnedGroup::assemble();
  add({ui(image_, {.left = 0, .top = 0}).image(I::assets->asset_closedCard())});
}

const rt::Point& ClosedCard::offset() const { return FAN.at(static_cast<size_t>(index_)).offset; }
double ClosedCard::finalRotation() const { return FAN.at(static_cast<size_t>(index_)).rotation; }
int32_t ClosedCard::visibleIndex() const { return FAN.at(static_cast<size_t>(index_)).visibleIndex; }

void ClosedCard::setRotation(double degrees) {
  rotation_ = degrees;
  const double x = image_->texture()->width / 2.0;
  const double y = image_->texture()->height / 2.0;
  rt::Matrix3D transform;
  transform.appendTranslation(-x, -y, 0);
  transform.appendRotationZ(degrees);
  transform.appendTranslation(x, y, 0);
  turn(transform);
}

void ClosedCard::setNy(bool isOn) {
  if (ny() == isOn) return;
  if (!isOn) return std::exchange(snow_, nullptr)->removeFromParent();
  addChild(ui(snow_, {.left = 0, .top = 0}).image(ui::ZeltoUI::instance->assetManager()->getTexture("ny_cardSnow")));
}

}  // namespace poker
