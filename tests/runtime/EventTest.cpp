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
  void closeAll() {
    source->removeAllEventListeners();
    source = nullptr;
    owner = nullptr;
    heard += "(" + name_ + " goes on)";
    throw std::runtime_error("button " + name_);
  }
  EventDispatcher* eventParent() const override { return parent; }

  Ref<Button> owner;
  Ref<EventDispatcher> source;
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

TEST_F(EventTest, OnceReceivesOnlyTheNextEvent) {
  auto a = make<Button>("a"), b = make<Button>("b");
  auto source = make<EventDispatcher>();
  source->listen("x", a.get(), &Button::click);
  source->once("x", b.get(), &Button::click, 1);
  source->once("y", b.get(), &Button::click);
  source->unlisten("y", b.get(), &Button::click);
  for (const char* type : {"x", "x", "y"}) source->dispatch(type);
  EXPECT_EQ(take(), "baa");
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

TEST_F(EventTest, ListenersMayChangeTheListDuringDelivery) {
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

// The handler removes the dispatcher's listeners, releases the last references to the dispatcher and to its own object,
// and then throws.
TEST_F(EventTest, AHandlerMayDestroyEverythingAndThrow) {
  Loop& loop = Loop::get();
  auto source = make<Button>("source");
  auto self = make<Button>("self");
  source->listen("x", self.get(), &Button::closeAll);
  source->listen("x", self.get(), &Button::click);
  self->source = source;
  self->owner = self;
  loop.defer([raw = source.get()] { raw->dispatch("x"); });
  loop.defer([] { heard += " next"; });
  source = self = nullptr;
  loop.turn();
  // Both objects lost their last owner in the handler, but are only destroyed at the end of the turn.
  EXPECT_EQ(take(), "(self goes on) next~self~source");
  EXPECT_EQ(takeUncaught(), std::vector<std::string>{"button self"});
}

TEST_F(EventTest, DispatchOrThrowPropagatesTheException) {
  auto source = make<EventDispatcher>();
  auto thrower = make<Button>("t");
  source->listen("x", thrower.get(), &Button::fail);
  source->listen("x", thrower.get(), &Button::click);
  EXPECT_THROW(source->dispatchOrThrow(*make<Event>("x")), std::runtime_error);
  EXPECT_EQ(take(), "");
  source->dispatch("x");
  EXPECT_EQ(take(), "t");
  EXPECT_EQ(takeUncaught(), std::vector<std::string>{"button t"});
}

TEST_F(EventTest, AReporterOfErrorsMayThrow) {
  auto former = onUncaught([](std::exception_ptr) { throw std::runtime_error("no report"); });
  testing::internal::CaptureStderr();
  Loop::get().defer([] { throw std::runtime_error("an error"); });
  Loop::get().turn();
  EXPECT_EQ(testing::internal::GetCapturedStderr(), "Uncaught error: an error\nUncaught error: no report\n");
  onUncaught(former);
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
