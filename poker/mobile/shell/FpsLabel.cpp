#include "poker/mobile/shell/FpsLabel.h"

#include <cstdio>

#include "poker/mobile/theme/Fonts.h"
#include "ui/core/RenderStats.h"
#include "ui/core/ZeltoUI.h"
#include "ui/text/TextRenderer.h"

namespace poker {

namespace {

std::string thousandths(double number) {
  char text[32];
  std::snprintf(text, sizeof text, "%.3f", number);
  return text;
}

}  // namespace

void FpsLabel::assemble() {
  Label::assemble();
  setFont(Fonts::FONT_13);
  setTextRenderer(rt::make<ui::TextRenderer>());
  setMultiline(true);
}

void FpsLabel::preRender(int time) {
  const ui::ZeltoUI& root = *ui::ZeltoUI::instance;
  const double memory = static_cast<double>(root.context3D()->totalGPUMemory() - startGPUMemory);
  setText(std::to_string(root.fps()) + " " + ui::RenderStats::getText() + " " + thousandths(memory / (1 << 20)) + " " +
          thousandths(loaderAssetsTime / 1000.0) + " " + thousandths(loadTime / 1000.0));
  Label::preRender(time);
}

}  // namespace poker
