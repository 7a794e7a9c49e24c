#include "runtime/Event.h"

#include <stdexcept>

#include "tests/support/Support.h"

using namespace rt;

namespace {

std::string heard;

class Button : public EventDispatcher {
 public:
  explicit Button(std::string name = "") : name_(std::move(name)) {}
  ~Button() override { heard += "~" + name_; }
  void click() { heard += name_; }
  void clickWith(Event& event) { heard += name_ + event.type()[0]; }
  void fail() { throw std::runtime_error("button " + name_); }
  void stop(Event& event) { event.stopPropagation(); }
  void cancel(Event& event) { event.preventDefault(); }
  void dropSelf() {
    owner = nullptr;
    heard += "(" + name_ + " goes on)";
  }
  EventDispatcher* eventParent() const override { return parent; }

  Ref<Button> owner;
  Button* parent = nullptr;

 private:
  std::string name_;
};

std::string take() { return std::exchange(heard, ""); }

class EventTest : public testing::Test {
 protected:
  void SetUp() override { heard.clear(); }
};

}  // namespace

TEST_F(EventTest, PriorityThenOrderAndEachListenerOnce) {
  auto a = make<Button>("a"), b = make<Button>("b"), c = make<Button>("c");
  auto source = make<EventDispatcher>();
  source->listen("x", a.get(), &Button::click);
  source->listen("x", b.get(), &Button::click);
  source->listen("x", c.get(), &Button::click, 5);
  source->listen("x", a.get(), &Button::click, 9);
  source->listen("x", a.get(), &Button::clickWith);
  source->dispatch("x");
  EXPECT_EQ(take(), "cabax");
  source->unlisten("x", a.get(), &Button::click);
  source->dispatch("x");
  EXPECT_EQ(take(), "cbax");
}

TEST_F(EventTest, ListenersDieWithTheirObject) {
  auto source = make<EventDispatcher>();
  {
    auto a = make<Button>("a");
    source->listen("x", a.get(), &Button::click);
    EXPECT_TRUE(source->hasEventListener("x"));
  }
  EXPECT_FALSE(source->hasEventListener("x"));
  source->dispatch("x");
  EXPECT_EQ(take(), "~a");
}

TEST_F(EventTest, ListenersMayChangeTheListWhileItIsWalked) {
  auto source = make<EventDispatcher>();
  auto a = make<Button>("a"), late = make<Button>("late");
  source->addEventListener("x", function([&](Arguments) {
                             source->unlisten("x", a.get(), &Button::click);
                             source->listen("x", late.get(), &Button::click);
                             return Value();
                           }));
  source->listen("x", a.get(), &Button::click);
  source->dispatch("x");
  EXPECT_EQ(take(), "");
  source->dispatch("x");
  EXPECT_EQ(take(), "late");
}

TEST_F(EventTest, AHandlerMayThrowAndDropTheLastReferenceToItself) {
  auto source = make<EventDispatcher>();
  auto thrower = make<Button>("t");
  source->listen("x", thrower.get(), &Button::fail);
  Ref<Button> self = make<Button>("s");
  self->owner = self;
  source->listen("x", self.get(), &Button::dropSelf);
  Button* raw = self.get();
  self = nullptr;
  source->listen("x", raw, &Button::click);
  source->dispatch("x");
  // The button is gone for everybody once nobody owns it, but its memory lives until the turn ends.
  EXPECT_EQ(take(), "(s goes on)~s");
  EXPECT_EQ(takeUncaught(), std::vector<std::string>{"button t"});
  EXPECT_THROW(source->dispatchOrThrow(*make<Event>("x")), std::runtime_error);
}

TEST_F(EventTest, CapturesBubblesStopsAndCancels) {
  auto root = make<Button>("r"), middle = make<Button>("m"), leaf = make<Button>("l");
  leaf->parent = middle.get();
  middle->parent = root.get();
  root->addEventListener("x", {root.get(), &Button::clickWith}, true);
  for (auto& button : {root, middle, leaf}) button->listen("x", button.get(), &Button::click);
  EXPECT_TRUE(leaf->dispatchEvent(make<Event>("x")));
  EXPECT_EQ(take(), "rxl");
  leaf->dispatchEvent(make<Event>("x", true));
  EXPECT_EQ(take(), "rxlmr");
  middle->listen("x", middle.get(), &Button::stop);
  middle->listen("x", middle.get(), &Button::cancel);
  EXPECT_FALSE(leaf->dispatchEvent(make<Event>("x", true, true)));
  EXPECT_TRUE(leaf->dispatchEvent(make<Event>("x", true, false)));
  EXPECT_EQ(take(), "rxlmrxlm");
}

TEST_F(EventTest, RemoveAllLeavesWeakRegistrations) {
  auto source = make<EventDispatcher>();
  auto a = make<Button>("a"), b = make<Button>("b");
  source->listen("x", a.get(), &Button::click);
  source->addEventListener("x", {b.get(), &Button::click}, false, 0, true);
  source->removeAllEventListeners();
  source->dispatch("x");
  EXPECT_EQ(take(), "b");
}
