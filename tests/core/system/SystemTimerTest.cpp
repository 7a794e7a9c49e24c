#include "core/system/SystemTimer.h"

#include <cmath>

#include "tests/support/Support.h"

using namespace core;

namespace {

class SystemTimerTest : public Clocked {
 public:
  class Heard : public rt::EventDispatcher {
   public:
    void take(SystemTimerEvent& event) { events += event.type() + std::to_string(std::lround(event.delta)) + " "; }
    std::string events;
  };
  SystemTimerTest() {
    timer->listen(SystemTimerEvent::ABSOLUTE_SYNC, heard.get(), &Heard::take);
    timer->listen(SystemTimerEvent::RELATIVE_SYNC, heard.get(), &Heard::take);
  }
  rt::Ref<SystemTimer> timer = rt::make<SystemTimer>();
  rt::Ref<Heard> heard = rt::make<Heard>();
};

TEST_F(SystemTimerTest, ReportsByHowMuchItWasAdjusted) {
  EXPECT_EQ(timer->getAbsoluteTime(), clock.wall());
  timer->setAbsoluteTime(clock.wall());
  timer->setAbsoluteTime(NAN);
  EXPECT_EQ(heard->events, "");
  timer->setAbsoluteTime(clock.wall() + 5000);
  timer->setAbsoluteTimeOffset(4000);
  timer->setAbsoluteTimeOffset(4000);
  EXPECT_EQ(heard->events, "absoluteSync5000 relativeSync5000 absoluteSync-1000 relativeSync-1000 ");
  timer->setRelativeTimeStart(timer->getAbsoluteTime() - 70);
  EXPECT_EQ(timer->getRelativeTime(), 70);
}

TEST_F(SystemTimerTest, IgnoresJumpsOfTheDevicesClock) {
  double start = clock.wall() + 5000;
  timer->setAbsoluteTime(start);
  loop.advance(2000);
  clock.setWall(clock.wall() + 3600000);
  EXPECT_EQ(timer->getAbsoluteTime(), start + 2000);
  loop.advance(1000);
  clock.setWall(clock.wall() - 7200000);
  EXPECT_EQ(timer->getAbsoluteTime(), start + 3000);
  clock.setWall(clock.wall() + 900);  // no jump
  EXPECT_EQ(timer->getAbsoluteTime(), start + 3900);
}

}  // namespace
