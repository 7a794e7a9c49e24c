#include "tools/gallery/Pages.h"
#include "tools/gallery/Theme.h"
#include "ui/controls/BaseProgressBar.h"
#include "ui/controls/HorizontalSlider.h"
#include "ui/controls/SliderBase.h"
#include "ui/controls/VerticalSlider.h"

namespace {

using namespace ui;

// A slider or a progress bar from 0 to 100.
template <class T>
rt::Ref<T> upTo100(const Box& box, double value) {
  rt::Ref<T> control = Group::ui<T>(box);
  control->setMaximum(100);
  control->setValue(value);
  return control;
}

}  // namespace

// Sliders in their states, and progress bars.
void gallery::sliders(Gallery& gallery) {
  rt::Ref<Group> page = openControlsPage(gallery);
  const struct {
    const char* name;
    double value;
    void (*set)(SliderBase& slider);
  } states[] = {
      {"Least", 0, [](SliderBase&) {}},
      {"Between", 35, [](SliderBase&) {}},
      {"Most", 100, [](SliderBase&) {}},
      {"Dragged", 60, [](SliderBase& slider) { slider.thumb()->setIsDown(true); }},
      {"Disabled", 60, [](SliderBase& slider) { slider.setIsEnable(false); }},
  };
  int i = 0;
  for (const auto& state : states) {
    const int top = 14 + i * 38;
    const int left = 300 + i * 34;
    auto lying = upTo100<HorizontalSlider>({.left = 80, .top = top, .width = 190, .height = 24}, state.value);
    auto standing = upTo100<VerticalSlider>({.left = left, .top = 14, .width = 24, .height = 176}, state.value);
    state.set(*lying);
    state.set(*standing);
    page->add({caption(12, top + 5, state.name), lying, standing});
    ++i;
  }
  i = 0;
  for (double value : {0, 8, 50, 100}) {
    const int top = 216 + i++ * 24;
    page->add({
        caption(12, top, std::to_string(static_cast<int>(value)) + " %"),
        upTo100<HorizontalProgressBar>({.left = 80, .top = top + 4, .width = 190}, value),
    });
  }
}
