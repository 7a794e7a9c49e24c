#pragma once

#include <cstdint>
#include <functional>
#include <limits>
#include <map>
#include <memory>
#include <mutex>
#include <unordered_map>
#include <utility>
#include <vector>

#include "runtime/Event.h"

// The one loop of the client's one thread. Each turn runs what is due - posted completions, deferred calls, ready
// sockets, timers, the frame - and ends by freeing the parked objects. Between turns it sleeps in a single wait.
//
// All time comes from the loop's clock. A test makes a `FakeClock` the clock and moves it by hand with `advance`, so
// that no test sleeps.
struct pollfd;

namespace rt {

class Clock {
 public:
  virtual ~Clock() = default;
  virtual double now() const = 0;   // milliseconds since the program started; goes on while the machine sleeps
  virtual double wall() const = 0;  // milliseconds since 1970
};

class FakeClock : public Clock {
 public:
  double now() const override { return now_; }
  double wall() const override { return wall_ + now_; }
  void setWall(double milliseconds) { wall_ = milliseconds - now_; }
  void move(double milliseconds) { now_ += milliseconds; }

 private:
  double now_ = 0;
  double wall_ = 1700000000000;
};

class Loop {
 public:
  using Run = std::function<void()>;
  using TimerId = uint64_t;  // 0 is none

  static Loop& get();

  // ---- Time

  int64_t now() const { return static_cast<int64_t>(clock_->now()); }
  int64_t wall() const { return static_cast<int64_t>(clock_->wall()); }
  const Clock& clock() const { return *clock_; }
  // Null brings back the machine's clock. The loop borrows it.
  void setClock(Clock* clock);

  // ---- Work for later turns

  // Runs in the next turn, in order.
  void defer(Run run);
  // Runs once after the delay; due timers run in the order of their times. What escapes is reported as uncaught.
  TimerId after(double milliseconds, Run run);
  void cancel(TimerId timer);  // unknown and finished ones are ignored
  // The only call that other threads may make: `run` follows on the loop's thread. Hand plain bytes over, never
  // objects.
  void post(Run run);
  // Runs `work` on another thread, then `done` on this one. The work touches plain bytes only, never counted objects.
  void background(Run work, Run done);

  // ---- Files and sockets

  enum Ready : int { READ = 1, WRITE = 2 };
  using OnReady = std::function<void(int ready)>;  // errors and hang-ups come as whatever was waited for
  void watch(int descriptor, int wanted, OnReady run);
  void unwatch(int descriptor);

  // ---- Frames

  // `ENTER_FRAME` and `EXIT_FRAME` come at the frame rate while somebody wants them; otherwise their clock rests.
  static constexpr const char* ENTER_FRAME = "enterFrame";
  static constexpr const char* EXIT_FRAME = "exitFrame";
  EventDispatcher& frames() { return *frames_; }
  // Wants one more frame, which comes at once after a rest. Called by whoever changes what is seen, and in each frame
  // by what moves on.
  void wantFrame();
  // How long the clock had rested before the present frame, in milliseconds.
  double rested() const { return rested_; }
  double frameRate() const { return frameRate_; }
  void setFrameRate(double perSecond);

  // ---- Running

  void run();  // until `quit`
  void quit();
  // One turn; waits at most that long for something to do. False when there was nothing.
  bool turn(double longestWait = 0);
  // Moves a fake clock on, running everything on its way at its own time.
  void advance(double milliseconds);
  // Turns until the condition holds; false when it doesn't within the time of the machine's own clock.
  bool until(const std::function<bool()>& condition, double milliseconds = 10000);

 private:
  struct Watch {
    int wanted;
    std::shared_ptr<OnReady> run;  // shared with the call that is running
  };
  using Due = std::pair<double, TimerId>;

  Loop();
  void runPosted();
  void runTimers();
  void runFrame();
  bool wait(double milliseconds);
  void runReady(const std::vector<pollfd>& polled);
  double frameDue() const;
  double nextDue() const;

  Clock* clock_;
  FakeClock* fake_ = nullptr;
  std::vector<Run> deferred_;
  std::map<Due, Run> timers_;
  std::unordered_map<TimerId, double> dueOf_;
  TimerId lastTimer_ = 0;
  std::map<int, Watch> watches_;
  std::vector<pollfd> polled_;  // keeps its room, like the frame's events: a steady frame allocates nothing
  Ref<EventDispatcher> frames_;
  Ref<Event> enterFrame_ = make<Event>(ENTER_FRAME);
  Ref<Event> exitFrame_ = make<Event>(EXIT_FRAME);
  double frameRate_ = 60;
  double lastFrame_ = 0;
  double wantedSince_ = std::numeric_limits<double>::infinity();  // nobody wants a frame
  double rested_ = 0;
  bool running_ = false;
  int background_ = 0;  // jobs whose `done` is still to come

  std::mutex mutex_;  // guards `posted_`
  std::vector<Run> posted_;
  int wake_ = -1;
};

// A timer that can be stopped, restarted and given another delay. While it runs it keeps itself alive.
class Timer : public EventDispatcher {
  RT_CLASS(Timer, EventDispatcher)
 public:
  static constexpr const char* TIMER = "timer";
  static constexpr const char* TIMER_COMPLETE = "timerComplete";

  // A repeat count of 0 goes on until it is stopped.
  explicit Timer(double delay, int repeatCount = 0) : delay_(delay), repeatCount_(repeatCount) {}

  void start();  // goes on counting; a running timer isn't disturbed
  void stop();
  void reset();  // stops and forgets the count
  bool running() const { return pending_ != 0; }
  int repeatCount() const { return repeatCount_; }
  void setRepeatCount(int count) { repeatCount_ = count; }
  double delay() const { return delay_; }
  void setDelay(double milliseconds);  // a running timer begins its present interval anew

 private:
  void schedule();
  void fire();

  double delay_;
  int repeatCount_;
  int currentCount_ = 0;
  Loop::TimerId pending_ = 0;
};

// A one-shot timer that belongs to an object and ends with it. Setting it again replaces the time that it had.
class Alarm {
 public:
  Alarm() = default;
  ~Alarm() { stop(); }
  Alarm(const Alarm&) = delete;
  Alarm& operator=(const Alarm&) = delete;

  template <class T, class C>
  void set(double milliseconds, T* owner, void (C::*method)()) {
    stop();
    owner->markHandler();
    timer_ = Loop::get().after(milliseconds, [this, owner, method] {
      timer_ = 0;
      Ref<T> alive(owner);
      (owner->*method)();
    });
  }
  void stop() { Loop::get().cancel(std::exchange(timer_, 0)); }
  bool running() const { return timer_ != 0; }

 private:
  Loop::TimerId timer_ = 0;
};

// Calls a member function once after the delay; keeps the object alive until then.
template <class T, class C>
Loop::TimerId after(double milliseconds, T* object, void (C::*method)()) {
  object->markHandler();
  return Loop::get().after(milliseconds, [owner = Ref<T>(object), method] { (owner.get()->*method)(); });
}

}  // namespace rt
