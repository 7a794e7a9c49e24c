#include "core/display/Visual.h"

#include <cmath>

#include "tests/core/CoreTest.h"
#include "tests/core/Ears.h"

using core::Visual;
using rt::TouchEvent;

namespace {

class VisualTest : public CoreTest {
 protected:
  VisualTest() { root->addChild(view); }
  template <class T = rt::Container>
  rt::Ref<T> child(const char* name, rt::Container& parent) {
    auto made = rt::make<T>();
    made->setName(name);
    parent.addChild(made);
    return made;
  }
  rt::Ref<Visual> view = rt::make<Visual>(rt::map({{"width", 40}}));
  rt::Ref<Ears> ears = rt::make<Ears>();
};

TEST_F(VisualTest, DropsListenersByTheirTypes) {
  view->addEventListener("weak", {ears.get(), &Ears::hear}, false, 0, true);
  for (bool capture : {false, true}) view->addEventListener("turnBegin", {ears.get(), &Ears::hear}, capture);
  ears->on(view.get(), {"turnEnd", "deal"});
  view->removeEventListenersByPattern("^turn");
  EXPECT_FALSE(view->hasEventListener("turnBegin"));
  EXPECT_FALSE(view->hasEventListener("turnEnd"));
  EXPECT_TRUE(view->hasEventListener("deal"));
  view->destroy();
  view->destroy();
  EXPECT_TRUE(view->destroyed);
  EXPECT_FALSE(view->hasEventListener("deal"));
  EXPECT_TRUE(view->hasEventListener("weak"));
}

TEST_F(VisualTest, ProvidesHelpText) {
  auto button = child<Visual>("button", *view);
  view->registerHelp("the view");
  view->registerHelp("old", button.get());
  view->registerHelp("new", button.get());
  EXPECT_EQ(view->event(Visual::HELP_BUBBLE).toText(), "the view");
  EXPECT_EQ(button->bubbleEvent(Visual::HELP_BUBBLE).toText(), "new");
  EXPECT_TRUE(view->event("nobody").isNothing());
  EXPECT_THROW(view->registerHelp("", nullptr), std::invalid_argument);
  view->destroy();
  EXPECT_EQ(view->event(Visual::HELP_BUBBLE).toText(), "the view");
  EXPECT_TRUE(button->event(Visual::HELP_BUBBLE).isNothing());
}

TEST_F(VisualTest, FollowsTheFingerOnItsHandle) {
  root->setScaleX(2);
  auto handle = child("handle", *view);
  view->setDragObject(handle);
  EXPECT_TRUE(handle->handCursor());
  auto touch = [](rt::EventDispatcher& at, const char* type, int finger, double x) {
    at.dispatchEvent(rt::make<TouchEvent>(type, finger, x, 5));
  };
  touch(*handle, TouchEvent::BEGIN, 0, 10);
  touch(*stage, TouchEvent::MOVE, 1, 90);
  EXPECT_EQ(view->x(), 0);  // another finger
  touch(*stage, TouchEvent::MOVE, 0, 30);
  EXPECT_EQ(view->x(), 10);
  touch(*stage, TouchEvent::END, 0, 30);
  touch(*stage, TouchEvent::MOVE, 0, 50);
  EXPECT_EQ(view->x(), 10);
  view->setDragObject(nullptr);
  touch(*handle, TouchEvent::BEGIN, 0, 10);
  EXPECT_FALSE(stage->hasEventListener(TouchEvent::MOVE));
}

TEST_F(VisualTest, KnowsItsChildrenAndPlaces) {
  EXPECT_EQ(view->myWidth, 40);
  EXPECT_TRUE(std::isnan(view->myHeight));
  auto outer = child("card", *view);
  auto inner = child("card", *outer);
  EXPECT_EQ(view->getChildrenByName("card").size(), 1u);
  EXPECT_EQ(view->getChildrenByName("card", true).size(), 2u);
  view->move(1, 2);
  outer->move(10, 20);
  inner->move(0.4, 0.6);
  EXPECT_EQ(Visual::parentPoint(view.get(), *outer, {1, 1}), (rt::Point{11, 21}));
  EXPECT_EQ(Visual::parentPoint(view.get(), *view, {1, 1}), (rt::Point{1, 1}));
  Visual::roundCoords(*inner);
  EXPECT_EQ((rt::Point{inner->x(), inner->y()}), (rt::Point{0, 1}));
  view->mouseDeactivate();
  EXPECT_FALSE(view->mouseEnabled() || view->mouseChildren());
  view->inspectChildren();
  EXPECT_TRUE(isLogged("Have child card"));
  child("other", *view);
  view->forEachChild([](rt::DisplayObject& each) { each.removeFromParent(); });
  EXPECT_EQ(view->numChildren(), 0);
}

TEST_F(VisualTest, SetsTheTextOfFields) {
  auto field = rt::make<rt::TextField>();
  field->setHtmlText("<b>a</b>b");
  Visual::fixTF(field.get());
  EXPECT_EQ(field->textFormat().bold, true);
  EXPECT_EQ(field->text(), "ab");
  Visual::fixTF(field.get(), true, "<i>new</i>", true);
  EXPECT_EQ(field->text(), "new");
  Visual::fixBold(*field);
  EXPECT_EQ(field->defaultTextFormat().bold, true);
  Visual::fixTF(nullptr, true, "nobody");
}

}  // namespace
