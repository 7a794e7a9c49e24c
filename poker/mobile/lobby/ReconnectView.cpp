#include "poker/mobile/lobby/ReconnectView.h"

#include "poker/core/service/CriticalErrors_.h"
#include "poker/core/service/Service.h"
#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/theme/Fonts.h"
#include "ui/core/ZeltoUI.h"

namespace poker {

void ReconnectView::assemble() {
  constexpr int32_t PLATE_HEIGHT = 94;
  Group::assemble();
  place({.wide = 100, .high = 100});
  setTouchable(true);
  const int32_t half = ui::ZeltoUI::instance->stageWidthDp() / 2;
  add({
      ui(fade_, {.wide = 100, .high = 100}),
      ui<ui::Group>({.centerX = 0, .centerY = 0, .width = 2 * half, .height = PLATE_HEIGHT})
          .add({
              ui(leftPart_, {.left = 0, .width = half, .high = 100})
                  .set(&ui::Scale3ImageVer::setTexture, I::assets->asset_reconnectBkg()),
              ui(rightPart_, {.right = 0, .width = half, .high = 100}),
              ui(loading_, {.top = 10, .centerX = 0}),
              ui<ui::Label>({.bottom = 10, .centerX = 0}).font(Fonts::FONT_13).text("ui.ReconnectView.label"),
          }),
  });
  const rt::Ref<ui::Scale3ImageVerBase> mirrored = leftPart_->reflectHor();
  mirrored->place({.wide = 100, .high = 100});
  rightPart_->addChild(mirrored);
}

void ReconnectView::onAddToStage() {
  Group::onAddToStage();
  fade_->fadeIn();
  loading_->play();
}

void ReconnectView::onRemoveFromStage() {
  loading_->stop();
  Group::onRemoveFromStage();
}

void ReconnectView::touchEnd(bool inside) {
  Group::touchEnd(inside);
  if (inside && Service::exists()) Service::core().getComponent<CriticalErrors_>()->reviveNow();
}

void ReconnectView::close(std::function<void()> closed) { fade_->fadeOut(std::move(closed)); }

}  // namespace poker
