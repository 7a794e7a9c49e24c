#include "runtime/Loop.h"

#include <fcntl.h>
#include <unistd.h>

#include <stdexcept>

#include "tests/support/Support.h"

using namespace rt;

namespace {

class Counter : public EventDispatcher {
 public:
  void tick() { ++ticks; }
  void done() { ++completions; }
  int ticks = 0;
  int completions = 0;
};

}  // namespace

class LoopTest : public Clocked {};

TEST_F(LoopTest, RunsTimersInTheirOrderAtTheirTime) {
  std::string order;
  auto note = [&](const char* name) {
    return [&order, name, this] { order += name + std::to_string(loop.now()) + " "; };
  };
  loop.after(30, note("c"));
  loop.after(10, note("a"));
  auto cancelled = loop.after(20, note("x"));
  loop.after(10, [&] { loop.after(5, note("b")); });
  loop.after(12, [] { throw std::runtime_error("timer"); });
  loop.cancel(cancelled);
  loop.advance(100);
  EXPECT_EQ(order, "a10 b15 c30 ");
  EXPECT_EQ(takeUncaught().size(), 1u);
  EXPECT_EQ(loop.now(), 100);
}

TEST_F(LoopTest, TimerRepeatsStopsAndChangesItsDelay) {
  auto counter = make<Counter>();
  auto timer = make<Timer>(10, 3);
  timer->listen(Timer::TIMER, counter.get(), &Counter::tick);
  timer->listen(Timer::TIMER_COMPLETE, counter.get(), &Counter::done);
  timer->start();
  loop.advance(15);
  timer->stop();
  loop.advance(50);
  EXPECT_EQ(counter->ticks, 1);
  timer->setDelay(100);
  timer->start();
  loop.advance(199);
  EXPECT_EQ(counter->ticks, 2);
  loop.advance(1000);
  EXPECT_EQ(counter->ticks, 3);
  EXPECT_EQ(counter->completions, 1);
  EXPECT_FALSE(timer->running());
}

TEST_F(LoopTest, FramesFollowTheRate) {
  auto counter = make<Counter>();
  loop.frames().listen(Loop::ENTER_FRAME, counter.get(), &Counter::tick);
  loop.setFrameRate(50);
  loop.advance(1000);
  EXPECT_EQ(counter->ticks, 50);
  loop.setFrameRate(1);
  loop.advance(5000);
  EXPECT_EQ(counter->ticks, 55);
  loop.setFrameRate(60);
}

TEST_F(LoopTest, BackgroundWorkEndsOnTheLoop) {
  int result = 0;
  auto bytes = std::make_shared<int>(0);
  loop.background([bytes] { *bytes = 42; }, [&, bytes] { result = *bytes; });
  loop.background([] { throw std::runtime_error("decoder"); }, [&] { result = -1; });
  loop.advance(0);
  EXPECT_EQ(result, 42);
  EXPECT_EQ(takeUncaught(), std::vector<std::string>{"decoder"});
}

TEST(LoopOnTheMachine, SleepsUntilADescriptorIsReady) {
  Loop& loop = Loop::get();
  int ends[2];
  ASSERT_EQ(pipe(ends), 0);
  char got = 0;
  loop.watch(ends[0], Loop::READ, [&](int) { EXPECT_EQ(read(ends[0], &got, 1), 1); });
  loop.after(5, [&] { EXPECT_EQ(write(ends[1], "x", 1), 1); });
  EXPECT_TRUE(loop.until([&] { return got == 'x'; }));
  loop.unwatch(ends[0]);
  close(ends[0]);
  close(ends[1]);
}
