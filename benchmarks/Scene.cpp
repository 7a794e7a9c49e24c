#include <string>
#include <vector>

#include "benchmarks/Bench.h"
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

using namespace ui;

namespace {

// Elements side by side in one parent: icons and words of eight letters in turn, all white and on one atlas.
class Stage {
 public:
  explicit Stage(int elements) {
    rt::Loop::get().setClock(&clock_);
    dpi = 1;
    ZeltoUI::instance = rt::make<ZeltoUI>();
    device_ = rt::make<rt::RecordingDevice>();
    layer_ = rt::make<rt::GpuLayer>([this](rt::RenderMode, rt::GpuLevel) { return device_; });
    ZeltoUI::instance->init(rt::make<rt::Stage>(1024, 768), layer_, 1024, 768, 1024, 768);
    ZeltoUI::instance->setNeedRender(true);
    frame();
    auto atlas = rt::make<AtlasTexture>(
        "atlas", ZeltoUI::instance->context3D()->createTexture(1024, 1024, rt::TextureFormat::Bgra), 1024, 1024);
    icon_ = rt::make<SubTexture>(atlas, 0, 500, 16, 16);
    auto glyphs = rt::list();
    for (char letter = ' '; letter < 127; ++letter) {
      glyphs->items.push_back(rt::map({{"i", std::string(1, letter)}, {"w", 7}, {"h", 12}, {"c", 7.25}, {"a", 10}}));
    }
    ZeltoUI::instance->assetManager()->addBitmapFont("bench", rt::make<SubTexture>(atlas, 0, 0, 1024, 500),
                                                     rt::map({{"l", 12}, {"c", glyphs}}));
    format_ = rt::make<ZeltoTextFormat>("bench");
    parent_ = rt::make<Group>();
    for (int i = 0; i < elements; ++i) {
      DisplayObject& element = i % 2 == 0 ? add(rt::make<Image>(icon_)) : addLabel();
      element.setLeft(i % 100 * 10);
      element.setTop(i / 100 * 5);
    }
    ZeltoUI::instance->scene()->addChild(parent_);
    for (int i = 0; i < 5; ++i) frame();
  }
  ~Stage() {
    parent_ = nullptr;
    ZeltoUI::instance = nullptr;
    rt::Loop::get().advance(20);
    rt::Loop::get().setClock(nullptr);
  }

  void frame() {
    device_->resetCounts();
    rt::Loop::get().advance(1000.0 / 60);
  }
  void moveSome() {
    const auto& elements = parent_->children();
    ++step_;
    for (size_t i = 0; i < elements.size(); i += 10)
      elements[i + i / 10 % 2]->setLeft(static_cast<int>(i % 100 * 10 + step_ % 7));
  }
  Label& addLabel() {
    auto label = rt::make<Label>();
    label->setWidth(80);
    label->setHeight(12);
    label->setTextFormat(format_);
    label->setText("Player 1");
    label->setTextRenderer(rt::make<TextRenderer>());
    labels_.push_back(label.get());
    add(label);
    return *label;
  }
  // Every so manieth label gets a new text.
  void write(size_t every) {
    constexpr const char* TEXTS[] = {"Player42", "1,500.00", "Seat 7/9", "All in!!", "Raise 40"};
    ++step_;
    for (size_t i = 0; i < labels_.size(); i += every) labels_[i]->setText(TEXTS[(step_ + i) % std::size(TEXTS)]);
  }

 private:
  DisplayObject& add(const rt::Ref<DisplayObject>& element) {
    parent_->addChild(element);
    return *element;
  }

  rt::FakeClock clock_;
  rt::Ref<rt::RecordingDevice> device_;
  rt::Ref<rt::GpuLayer> layer_;
  rt::Ref<SubTexture> icon_;
  rt::Ref<ZeltoTextFormat> format_;
  rt::Ref<Group> parent_;
  std::vector<Label*> labels_;
  size_t step_ = 0;
};

}  // namespace

FIGURES(scene) {
  for (int elements : {10000, 20000}) {
    const std::string size = "." + std::to_string(elements);
    if (!bench::isWanted("scene.still" + size) && !bench::isWanted("scene.move" + size) &&
        !bench::isWanted("scene.word" + size)) {
      continue;
    }
    Stage stage(elements);
    uint64_t before = bench::allocations();
    for (int i = 0; i < 10; ++i) stage.frame();
    bench::figure("scene.still.allocations" + size, static_cast<double>(bench::allocations() - before) / 10, "a frame");
    bench::instructions("scene.still" + size, [&] { stage.frame(); });
    stage.moveSome();
    stage.frame();
    before = bench::allocations();
    for (int i = 0; i < 10; ++i) {
      stage.moveSome();
      stage.frame();
    }
    bench::figure("scene.move.allocations" + size, static_cast<double>(bench::allocations() - before) / 10, "a frame");
    bench::instructions("scene.move" + size, [&] {
      stage.moveSome();
      stage.frame();
    });
    bench::instructions("scene.word" + size, [&] {
      stage.write(elements);  // one
      stage.frame();
    });
    bench::instructions("scene.words" + size, [&] {
      stage.write(5);  // a tenth of the elements
      stage.frame();
    });
  }
}

// What a new text of ten letters costs in a label that is alone in its parent, beside the frame itself.
FIGURES(text) {
  Stage stage(0);
  Label& label = stage.addLabel();
  stage.frame();
  int step = 0;
  const auto write = [&] {
    label.setText(++step % 2 ? "ten letter" : "word again");
    stage.frame();
  };
  bench::instructions("text.none", [&] { stage.frame(); });
  bench::instructions("text.one", write);
}
