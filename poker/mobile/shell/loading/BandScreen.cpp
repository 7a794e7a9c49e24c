#include "poker/mobile/shell/loading/BandScreen.h"

#include "poker/mobile/shell/loading/ChooseProviderPanel.h"
#include "poker/mobile/shell/loading/LoaderAssets.h"
#include "poker/mobile/shell/loading/PokerDensityDetector.h"

namespace poker {

namespace {

constexpr uint32_t SHADE = 0x33000000;

}  // namespace

BandScreen::BandScreen(int width, int height, rt::Ref<LoaderAssets> assets)
    : screenWidth_(width), screenHeight_(height), assets_(std::move(assets)) {}
BandScreen::~BandScreen() = default;

void BandScreen::assemble() {
  Container::assemble();
  addChild(shades_);
  addChild(content_);
  content_->addChild(rt::make<ChooseProviderPanel>(screenWidth_, bandHeight(), assets_));
  placeBand(restingTop());
}

double BandScreen::bandHeight() const { return nativePixels(55); }

double BandScreen::restingTop() const { return screenHeight_ - nativePixels(55) - nativePixels(60); }

void BandScreen::placeBand(double top) {
  const double width = screenWidth_;
  const double bottom = top + bandHeight();
  shades_->clear();
  shades_->rectangle({0, 0, width, top}, SHADE).rectangle({0, bottom, width, screenHeight_ - bottom}, SHADE);
  content_->setY(top);
}

void BandScreen::addRow(const std::vector<rt::Ref<rt::DisplayObject>>& parts, double gap) {
  double width = -gap;
  for (const auto& part : parts) width += part->width() + gap;
  double x = static_cast<int>((screenWidth_ - width) / 2);
  for (const auto& part : parts) {
    part->move(x, static_cast<int>((bandHeight() - part->height()) / 2));
    x += part->width() + gap;
    content_->addChild(part);
  }
}

}  // namespace poker
