#include <string>
#include <vector>

#include "benchmarks/Bench.h"
#include "runtime/Loop.h"
#include "runtime/gpu/GpuLayer.h"
#include "runtime/gpu/RecordingDevice.h"
#include "ui/core/ZeltoUI.h"
#include "ui/core/dpi.h"
#include "ui/scene/Image.h"
#include "ui/scene/Scene.h"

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
    ZeltoUI::instance->init(layer_, 1024, 768, 1024, 768);
    ZeltoUI::instance->setNeedRender(true);
    frame();
    auto atlas = rt::make<AtlasTexture>(
        "atlas", ZeltoUI::instance->context3D()->createTexture(1024, 1024, rt::TextureFormat::Bgra), 1024, 1024);
    for (int i = 0; i < 32; ++i) letters_.push_back(rt::make<SubTexture>(atlas, i * 16, 0, 7, 12));
    parent_ = rt::make<Group>();
    for (int i = 0; i < elements; ++i) {
      rt::Ref<DisplayObject> element = i % 2 == 0 ? icon(i) : word(i);
      element->setLeft(i % 100 * 10);
      element->setTop(i / 100 * 5);
      parent_->addChild(element);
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
    for (size_t i = 0; i < elements.size(); i += 10) elements[i + i / 10 % 2]->setLeft(static_cast<int>(i) % 100 * 10 + step_ % 7);
  }
  void writeWord() {
    auto* label = static_cast<Group*>(parent_->getChildAt(parent_->numChildren() / 2 + 1));
    ++step_;
    for (int i = 0; i < 8; ++i) {
      static_cast<Image*>(label->getChildAt(i))->setTexture(letters_[static_cast<size_t>(step_ * 3 + i) % 32]);
    }
  }

 private:
  rt::Ref<DisplayObject> icon(int i) { return rt::make<Image>(letters_[static_cast<size_t>(i) % 32]); }
  rt::Ref<DisplayObject> word(int i) {
    auto word = rt::make<Group>();
    word->setWidth(60);
    word->setHeight(12);
    for (int letter = 0; letter < 8; ++letter) {
      auto image = rt::make<Image>(letters_[static_cast<size_t>(i + letter) % 32]);
      image->setLeft(letter * 7);
      word->addChild(image);
    }
    return word;
  }

  rt::FakeClock clock_;
  rt::Ref<rt::RecordingDevice> device_;
  rt::Ref<rt::GpuLayer> layer_;
  std::vector<rt::Ref<SubTexture>> letters_;
  rt::Ref<Group> parent_;
  int step_ = 0;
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
      stage.writeWord();
      stage.frame();
    });
  }
}
