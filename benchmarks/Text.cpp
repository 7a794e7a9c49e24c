#include "benchmarks/Bench.h"
#include "runtime/Loop.h"
#include "runtime/gpu/GpuLayer.h"
#include "runtime/gpu/RecordingDevice.h"
#include "ui/core/AssetManager.h"
#include "ui/core/ZeltoUI.h"
#include "ui/core/dpi.h"
#include "ui/scene/Scene.h"
#include "ui/text/Label.h"
#include "ui/text/TextRenderer.h"

using namespace ui;

namespace {

constexpr const char* FONT = "bench_10_regular";

void addFont() {
  auto atlas = rt::make<AtlasTexture>(
      "font", ZeltoUI::instance->context3D()->createTexture(512, 512, rt::TextureFormat::Bgra), 512, 512);
  auto glyphs = rt::list();
  for (char letter = ' '; letter < 127; ++letter) {
    glyphs->items.push_back(rt::map({{"i", std::string(1, letter)}, {"w", 7}, {"h", 12}, {"c", 7.25}, {"a", 10}}));
  }
  ZeltoUI::instance->assetManager()->addBitmapFont(FONT, rt::make<SubTexture>(atlas, 0, 0, 512, 512),
                                                   rt::map({{"l", 14}, {"c", glyphs}}));
}

}  // namespace

FIGURES(text) {
  rt::FakeClock clock;
  rt::Loop::get().setClock(&clock);
  dpi = 1;
  ZeltoUI::instance = rt::make<ZeltoUI>();
  auto layer = rt::make<rt::GpuLayer>([](rt::RenderMode, rt::GpuLevel) { return rt::make<rt::RecordingDevice>(); });
  ZeltoUI::instance->init(layer, 1024, 768, 1024, 768);
  ZeltoUI::instance->setNeedRender(true);
  const auto frame = [] { rt::Loop::get().advance(1000.0 / 60); };
  frame();
  addFont();

  auto parent = rt::make<Group>();
  auto label = rt::make<Label>();
  label->place({.left = 10, .top = 10, .width = 100, .height = 14});
  label->setFont(FONT);
  label->setTextRenderer(rt::make<TextRenderer>());
  parent->addChild(label);
  ZeltoUI::instance->scene()->addChild(parent);
  const char* texts[] = {"ten letter", "word again"};
  int step = 0;
  const auto write = [&] { label->setText(texts[++step % 2]); };
  for (int i = 0; i < 5; ++i) {
    write();
    frame();
  }
  // A frame in which nothing changes, and one with a new text of ten letters.
  bench::instructions("text.none", frame);
  bench::instructions("text.one", [&] {
    write();
    frame();
  });

  parent = nullptr;
  label = nullptr;
  ZeltoUI::instance = nullptr;
  frame();
  rt::Loop::get().setClock(nullptr);
}
