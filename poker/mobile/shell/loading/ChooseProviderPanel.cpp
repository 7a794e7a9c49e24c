#include "poker/mobile/shell/loading/ChooseProviderPanel.h"

#include "poker/mobile/shell/loading/LoaderAssets.h"
#include "poker/mobile/shell/loading/PokerDensityDetector.h"

namespace poker {

ChooseProviderPanel::ChooseProviderPanel(double width, double height, rt::Ref<LoaderAssets> assets)
    : panelWidth_(width), panelHeight_(height), assets_(std::move(assets)) {}
ChooseProviderPanel::~ChooseProviderPanel() = default;

void ChooseProviderPanel::assemble() {
  Container::assemble();
  setMouseEnabled(false);
  setMouseChildren(false);
  addTwice(LoaderAssets::name_panel_bg, panelWidth_, panelHeight_)->setBlendMode(rt::Blend::Overlay);
  addLine(0, 1);
  addLine(panelHeight_ - nativePixels(1.5), 0.6);
}

void ChooseProviderPanel::addLine(double y, double glowAlpha) {
  const double height = nativePixels(1.5);
  rt::Container* line = addTwice(LoaderAssets::name_panel_line, panelWidth_, height);
  line->setY(y);
  line->setBlendMode(rt::Blend::Overlay);

  const double glowHeight = assets_->getBitmapData(LoaderAssets::name_panel_line_glow)->height();
  rt::Container* glow = addTwice(LoaderAssets::name_panel_line_glow, panelWidth_ / 2, glowHeight);
  glow->move(panelWidth_ / 4, y + (height - glowHeight) / 2);
  glow->setAlpha(glowAlpha);
}

rt::Container* ChooseProviderPanel::addTwice(const char* name, double width, double height) {
  const auto both = rt::make<rt::Container>();
  for (const double side : {1, -1}) {
    rt::Image* half = both->addChild(assets_->getBitmap(name));
    half->setWidth(width / 2);
    half->setHeight(height);
    half->setScaleX(half->scaleX() * side);
    if (side < 0) half->setX(width);
  }
  return addChild(both);
}

}  // namespace poker
