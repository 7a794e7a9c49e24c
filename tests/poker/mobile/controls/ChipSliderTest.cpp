#include "poker/mobile/controls/sliders/ChipHorizontalSlider.h"
#include "poker/mobile/controls/sliders/SelectTableSlider.h"
#include "poker/mobile/table/raise/RaiseVerticalSlider.h"
#include "tests/poker/mobile/GameUi.h"

namespace poker {

class ChipSliderTest : public GameUiTest {
 protected:
  ChipSliderTest() {
    slider = rt::make<SelectTableSlider>();
    slider->place({.left = 100, .top = 200, .width = 200, .height = 35});
    show(slider);
  }
  std::string written() const { return slider->chipThumb()->callout()->label()->text(); }

  rt::Ref<SelectTableSlider> slider;
};

TEST_F(ChipSliderTest, BeginsInTheMiddle) {
  for (auto [count, value] : {std::pair(1, 0), {2, 1}, {4, 2}, {5, 2}}) {
    std::vector<double> amounts;
    for (int i = 1; i <= count; ++i) amounts.push_back(i * 100);
    slider->setValues(amounts);
    EXPECT_EQ(slider->value(), value);
    EXPECT_EQ(slider->snappedValue(), (value + 1) * 100);
  }
  slider->setValues({});
  EXPECT_EQ(slider->snappedValue(), 300);
}

TEST_F(ChipSliderTest, GoesToTheNearestBlind) {
  slider->setValues({1, 2, 5, 10});
  for (auto [asked, blind] : {std::pair(3.0, 2), {4, 5}, {7.5, 10}, {0.5, 1}, {11, 10}}) {
    slider->setCurrentSmallBlind(asked);
    EXPECT_EQ(slider->getCurrentSnappedValue(), blind) << asked;
  }
  slider->setValues({5e12});
  slider->setCurrentSmallBlind(1);
  EXPECT_EQ(slider->getCurrentSnappedValue(), 5'000'000'000'000);
}

TEST_F(ChipSliderTest, ListenersSeeTheFormerAmounts) {
  slider->setValues({1, 2, 3});
  struct Listener : rt::EventDispatcher {
    ChipHorizontalSlider* slider = nullptr;
    std::vector<double> seen;
    void onChange() { seen.push_back(slider->snappedValue()); }
  };
  auto listener = rt::make<Listener>();
  listener->slider = slider.get();
  slider->listen(rt::Event::CHANGE, listener.get(), &Listener::onChange);
  slider->setValues({10, 20, 30, 40, 50, 60});
  for (double seen : listener->seen) EXPECT_LE(seen, 3);
  EXPECT_EQ(slider->snappedValue(), 40);
}

TEST_F(ChipSliderTest, CountsChangesOfTheBlind) {
  slider->setValues({1, 2, 5, 10});
  slider->setTextFormat([](double amount) { return "blind " + std::to_string(static_cast<int>(amount)); });
  frame(2);
  EXPECT_EQ(written(), "blind 5");
  activities.clear();
  tap(298, 217);
  EXPECT_EQ(written(), "blind 10");
  EXPECT_EQ(activities, std::vector<std::string>{SelectTableSlider::BLIND_ACTIVITY});
}

TEST_F(ChipSliderTest, ARaiseWithOneAmountCannotBeMoved) {
  auto raise = rt::make<RaiseVerticalSlider>();
  raise->place({.left = 20, .top = 20, .width = 40, .height = 200});
  raise->setMinimum(500);
  raise->setMaximum(500);
  raise->setValue(500);
  show(raise);
  EXPECT_FALSE(raise->thumb()->isEnabled());
  EXPECT_EQ(raise->thumb()->y(), 0);
}

}  // namespace poker
