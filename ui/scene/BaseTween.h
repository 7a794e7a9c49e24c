#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "runtime/Event.h"

namespace ui {

// What runs when a tween has ended: a member function of an object that it watches, or a function value. The first can
// be compared and taken back.
class Completion {
 public:
  Completion() = default;
  Completion(std::nullptr_t) {}
  template <class T, class C>
  Completion(T* object, void (C::*method)()) : listener_(rt::Listener(object, method)) {}
  template <std::invocable F>
  Completion(F run)
      : listener_(rt::Listener(rt::function([run = std::move(run)](rt::Arguments) {
          run();
          return rt::Value();
        }))) {}

  explicit operator bool() const { return listener_.has_value(); }
  bool operator==(const Completion&) const = default;
  void operator()() const;

 private:
  std::optional<rt::Listener> listener_;
};

// Changes something from frame to frame. A tween has no timer: whoever owns it calls `render` with the time of each
// frame, as a rule in `preRender`.
//
// A tween watches its target and whoever waits for it, it owns neither. Completion functions stay for the next play. A
// tween that is stopped never completes, so leave no cleaning up to a completion alone.
class BaseTween : public rt::Object {
 public:
  BaseTween();
  bool isPlaying() const { return isPlaying_; }
  bool initialized() const { return isInitialized_; }  // past its delay

  virtual void start();  // throws when it is playing
  virtual void stop();
  virtual void render(int time);

  // Runs once in each play, when the delay is over.
  void setStartFunction(const Completion& function) { startFunction_ = function; }

  void addCompleteFunction(const Completion& function);
  bool hasCompleteFunction(const Completion& function) const;
  void removeCompleteFunction(const Completion& function);  // throws where it is none
  void clearCompleteFunctions() { completions_.clear(); }

 protected:
  // Stops first, so that a completion function may start the tween again.
  void complete();

 private:
  Completion startFunction_;
  std::vector<Completion> completions_;
  bool isPlaying_ = false;
  bool isInitialized_ = false;
};

}  // namespace ui
