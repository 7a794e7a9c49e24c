#include "poker/core/table/queue/CommandsQueue.h"

#include <gtest/gtest.h>

#include "poker/core/table/queue/GameTweenProvider.h"
#include "poker/core/table/queue/Lock.h"
#include "tests/support/Support.h"

using namespace poker;

namespace {

std::string ran;

struct Step : Command {
  explicit Step(std::string letter, std::function<void(Step&)> work = nullptr)
      : Command([](const std::string& command, const std::exception&) { ran += "!" + command; }),
        name(std::move(letter)),
        run(std::move(work)) {}
  std::string name;
  std::function<void(Step&)> run;
  List before;
  List after;
  using Command::appendCommand;
  using Command::queue;

 protected:
  void execute_() override {
    ran += name;
    if (run) run(*this);
  }
  void breakExecution_() override { ran += "-" + name; }
  List prependingCommands_() override { return before; }
  List appendingCommands_() override { return after; }
};

class CommandsQueueTest : public Clocked {
 protected:
  CommandsQueueTest() { ran.clear(); }
  static rt::Ref<Step> step(std::string name, std::function<void(Step&)> work = nullptr) {
    return rt::make<Step>(std::move(name), std::move(work));
  }
  rt::Ref<CommandsQueue> queue = rt::make<CommandsQueue>();
};

TEST_F(CommandsQueueTest, RunsPrependedAndAppendedCommandsInOrder) {
  queue->lock("closed");
  auto middle = step("M", [](Step& self) { self.appendCommand(step("2")); });
  middle->before = {step("A"), step("B")};
  middle->after = {step("1")};
  queue->push(middle);
  queue->push(step("Z"));
  queue->unshift(step("0"));
  EXPECT_EQ(ran, "");
  queue->unlock("other");
  queue->unlock("closed");
  EXPECT_EQ(ran, "0ABM12Z");
  queue->push(step("x", [](Step&) { throw std::runtime_error("no"); }));
  EXPECT_EQ(ran, "0ABM12Zx!Command[exe]");
}

TEST_F(CommandsQueueTest, WaitsForLocksButNotForBrokenOnes) {
  auto lock = rt::make<Lock>("fold");
  queue->push(step("a", [&](Step& self) {
    self.queue()->lock(lock);
    self.queue()->push(step("b"));
  }));
  queue->unshift(step("c"));
  EXPECT_EQ(ran, "a");
  lock->release_();
  lock->release_();
  EXPECT_EQ(ran, "acb");
  queue->lock(lock);  // released already
  queue->push(step("d"));

  queue->push(step("e", [](Step& self) {
    auto broken = rt::make<Lock>();
    self.queue()->lock(broken);
    broken->completion();  // the callback is dropped without a call
  }));
  queue->push(step("f"));
  EXPECT_EQ(ran, "acbde");
  loop.turn();
  EXPECT_EQ(ran, "acbdef");

  queue->push(step("g", [](Step& self) { self.queue()->lock("animation"); }));
  queue->clear();
  queue->push(step("h"));
  EXPECT_EQ(ran, "acbdefg-g");  // the queue stays locked
}

TEST_F(CommandsQueueTest, PausedCallsKeepTheRestOfTheirTime) {
  GameTweenProvider calls;
  calls.call(1, [] { ran += "a"; });
  auto cancelled = calls.call(1, [] { ran += "b"; });
  loop.advance(600);
  calls.cancel(cancelled);
  calls.pause();
  loop.advance(5000);
  EXPECT_EQ(ran, "");
  calls.play();
  loop.advance(399);
  EXPECT_EQ(ran, "");
  loop.advance(1);
  EXPECT_EQ(ran, "a");
}

}  // namespace
