#pragma once

#include "runtime/Loop.h"
#include "runtime/gpu/GpuLayer.h"
#include "runtime/gpu/RecordingDevice.h"
#include "runtime/stage/Stage.h"
#include "ui/core/AssetManager.h"
#include "ui/core/ZeltoUI.h"
#include "ui/core/dpi.h"
#include "ui/scene/Image.h"
#include "ui/scene/Scene.h"
#include "ui/text/Label.h"
#include "ui/text/TextRenderer.h"

namespace bench {

// A user interface of 1024 by 768 whose GPU only counts, with a picture and a font on one atlas.
class Screen {
 public:
  Screen() {
    rt::Loop::get().setClock(&clock_);
    ui::dpi = 1;
    ui::ZeltoUI::instance = rt::make<ui::ZeltoUI>();
    device_ = rt::make<rt::RecordingDevice>();
    layer_ = rt::make<rt::GpuLayer>([this](rt::RenderMode, rt::GpuLevel) { return device_; });
    ui::ZeltoUI::instance->init(rt::make<rt::Stage>(1024, 768), layer_, 1024, 768, 1024, 768);
    ui::ZeltoUI::instance->setNeedRender(true);
    frame();
    auto atlas = rt::make<ui::AtlasTexture>(
        "atlas", ui::ZeltoUI::instance->context3D()->createTexture(1024, 1024, rt::TextureFormat::Bgra), 1024, 1024);
    icon = rt::make<ui::SubTexture>(atlas, 0, 500, 16, 16);
    auto glyphs = rt::list();
    for (char letter = ' '; letter < 127; ++letter) {
      glyphs->items.push_back(rt::map({{"i", std::string(1, letter)}, {"w", 7}, {"h", 12}, {"c", 7.25}, {"a", 10}}));
    }
    ui::ZeltoUI::instance->assetManager()->addBitmapFont("bench", rt::make<ui::SubTexture>(atlas, 0, 0, 1024, 500),
                                                         rt::map({{"l", 12}, {"c", glyphs}}));
    format = rt::make<ui::ZeltoTextFormat>("bench");
  }
  ~Screen() {
    ui::ZeltoUI::instance = nullptr;
    rt::Loop::get().advance(20);
    rt::Loop::get().setClock(nullptr);
  }
  Screen(const Screen&) = delete;
  Screen& operator=(const Screen&) = delete;

  void frame(int count = 1) {
    for (int i = 0; i < count; ++i) {
      device_->resetCounts();
      rt::Loop::get().advance(1000.0 / 60);
    }
  }

  rt::Ref<ui::SubTexture> icon;
  rt::Ref<ui::ZeltoTextFormat> format;

 private:
  rt::FakeClock clock_;
  rt::Ref<rt::RecordingDevice> device_;
  rt::Ref<rt::GpuLayer> layer_;
};

}  // namespace bench
