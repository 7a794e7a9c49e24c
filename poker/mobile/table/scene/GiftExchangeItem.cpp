#include "poker/mobile/table/scene/GiftExchangeItem.h"

#include "poker/mobile/I.h"
#include "poker/mobile/controls/pictures/IconHelper.h"
#include "poker/mobile/resources/Animations.h"
#include "poker/mobile/resources/Assets.h"
#include "ui/core/ZeltoUI.h"
#include "ui/scene/AnimationManager.h"

namespace poker {

namespace {

constexpr ui::Box PICTURE{
    .centerX = 0, .centerY = 0, .width = IconHelper::gift_width, .height = IconHelper::gift_height};

}  // namespace

void GiftExchangeItem::assemble() {
  Group::assemble();
  add({ui(image_, PICTURE)});
  image_->setGiftIdent(ident_);
}

void GiftBoxExchangeItem::assemble() {
  GiftExchangeItem::assemble();
  place({.width = 94, .height = 94});
  image_->setVisible(false);
  add({ui(box_, PICTURE)});
  box_->setGiftIdent(boxIdent_);
}

void GiftBoxExchangeItem::openBox(const std::function<void()>& callback) {
  callback_ = callback;
  const auto scheme =
      ui::ZeltoUI::instance->animationManager()->getAnimationScheme("mysteryBox_anim", Animations::APRIL1_ANIMATIONS);
  if (!scheme) return onOpened();
  std::vector<ui::Animation::Target> parts = {{.name = "gift", .target = image_}, {.name = "box", .target = box_}};
  for (int i = 1; i <= 4; ++i) {
    const ui::Box middle{.centerX = 0, .centerY = 0};
    rt::Ref<ui::Image> splash = ui<ui::Image>(middle).image(i % 2 == 1 ? I::assets->asset_offerApril1_splash0()
                                                                       : I::assets->asset_offerApril1_splash1());
    addChild(splash);
    parts.push_back({.name = "splash" + std::to_string(i), .target = splash});
  }
  opening_ = rt::make<ui::Animation>(scheme, std::move(parts));
  opening_->usePosition = false;
  opening_->sourceDpi = 2;
  opening_->listen(ui::AnimationEvent::FINISH, this, &GiftBoxExchangeItem::onOpened);
  opening_->start();
}

void GiftBoxExchangeItem::preRender(int time) {
  if (const auto playing = opening_) {
    playing->render();
    ui::ZeltoUI::wake();
  }
  GiftExchangeItem::preRender(time);
}

void GiftBoxExchangeItem::onOpened() {
  if (const auto callback = std::exchange(callback_, nullptr)) callback();
}

void GiftBoxExchangeItem::onRemoveFromStage() {
  GiftExchangeItem::onRemoveFromStage();
  callback_ = nullptr;
  if (const auto playing = std::exchange(opening_, nullptr)) playing->destroy();
}

}  // namespace poker
