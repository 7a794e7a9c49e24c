#include "core/utils/AsyncWait.h"

#include "tests/support/Support.h"

using namespace core;

namespace {

class Waiter : public rt::EventDispatcher {
 public:
  void complete() { order += "complete "; }
  void go() { order += "go "; }
  void clear() { wait->clear(); }
  void fail() { throw std::runtime_error("a task"); }
  std::string order;
  rt::Ref<AsyncWait> wait;
};

class AsyncWaitTest : public testing::Test {
 protected:
  rt::Ref<Waiter> waiter = rt::make<Waiter>();
};

TEST_F(AsyncWaitTest, CompletesWhenAllMarkersAreDone) {
  auto wait = rt::make<AsyncWait>(AsyncWait::Markers{"a", "b"});
  wait->listen("complete", waiter.get(), &Waiter::complete);
  wait->done("b");
  wait->done("b");
  wait->done("unknown");
  EXPECT_FALSE(wait->allIsDone());
  EXPECT_EQ(wait->undones(), AsyncWait::Markers{"a"});
  wait->done("a");
  EXPECT_TRUE(wait->allIsDone());
  EXPECT_EQ(waiter->order, "complete ");
}

TEST_F(AsyncWaitTest, ReleasesTasksInTheirOrder) {
  using Task = AsyncWait::Task;
  auto wait = rt::make<AsyncWait>(std::vector<Task>{{{waiter.get(), &Waiter::go}, {"a", "a"}}, {"complete", {"a"}}});
  wait->listen("complete", waiter.get(), &Waiter::complete);
  wait->addTask({{waiter.get(), &Waiter::go}, {"b"}});
  wait->addLocker({waiter.get(), &Waiter::go}, "c");
  wait->done("a");
  EXPECT_EQ(waiter->order, "complete ");
  wait->done("a");
  wait->done("b");
  wait->done("c");
  EXPECT_EQ(waiter->order, "complete go go ");
  EXPECT_THROW(wait->addTask({"none", {}}), std::invalid_argument);
}

TEST_F(AsyncWaitTest, AFailedTaskBlocksNoOthers) {
  using Task = AsyncWait::Task;
  auto wait = rt::make<AsyncWait>(std::vector<Task>{
      {{waiter.get(), &Waiter::fail}, {"a"}}, {{waiter.get(), &Waiter::go}, {"a"}}, {"complete", {"a"}}});
  wait->listen("complete", waiter.get(), &Waiter::complete);
  wait->done("a");
  EXPECT_EQ(waiter->order, "go complete ");
  EXPECT_EQ(takeUncaught(), std::vector<std::string>{"a task"});
}

TEST_F(AsyncWaitTest, ThrowsIfATaskIsMissing) {
  using Task = AsyncWait::Task;
  auto wait = rt::make<AsyncWait>(std::vector<Task>{{{waiter.get(), &Waiter::clear}, {"a"}}, {"complete", {"a"}}});
  waiter->wait = wait;
  EXPECT_THROW(wait->done("a"), std::logic_error);
  waiter->wait = nullptr;
}

TEST_F(AsyncWaitTest, ListenerReportsOneEvent) {
  auto wait = rt::make<AsyncWait>(AsyncWait::Markers{"a", "a", "a"});
  auto source = rt::make<rt::EventDispatcher>();
  auto done = wait->doneF("a");
  source->addEventListener("x", done);
  source->addEventListener("y", done);
  source->dispatch("x");
  source->dispatch("x");
  EXPECT_EQ(wait->undones().size(), 1u);
  EXPECT_FALSE(source->hasEventListener("x"));
  source->dispatch("y");
  wait->done("a");
  EXPECT_TRUE(wait->allIsDone());
}

}  // namespace
