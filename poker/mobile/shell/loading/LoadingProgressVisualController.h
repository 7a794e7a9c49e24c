#pragma once

#include <string>

#include "core/utils/Bag.h"
#include "poker/mobile/shell/loading/LoadProgressBar.h"

namespace poker {

// Turns a start into one number for the bar of the load screen: it has 22 phases of the same weight, and whoever ends
// one says so. A loader that is registered fills its phase while its bytes come in.
class LoadingProgressVisualController : public rt::EventDispatcher {
  RT_CLASS(LoadingProgressVisualController, rt::EventDispatcher)
 public:
  static constexpr int TOTAL_PHASES = 22;
  static constexpr int FIRST_LAUNCH_PHASES = 2;  // that later starts needn't wait for

  // The one of this run.
  static LoadingProgressVisualController& current();

  static void finishPhase() { current().countPhase(); }
  // Only the rest is to be done this time, and the bar begins there.
  static void skipPhases(int count) { current().skip(count); }
  // The event ends the phase, before anybody else hears it.
  static void registerPhaseDispatcher(const rt::Ref<rt::EventDispatcher>& dispatcher, std::string_view eventType) {
    current().add(dispatcher, eventType);
  }
  // The next load begins with an empty bar, behind the phases of the first launch; whatever was registered is
  // forgotten.
  static void destroy() { current().reset(); }

  rt::Ref<LoadProgressBar> progressBar;  // the load screen's

 private:
  void countPhase();
  void skip(int count);
  void add(const rt::Ref<rt::EventDispatcher>& dispatcher, std::string_view eventType);
  void reset();
  void onProgress(rt::Event& event);
  void show(double phases);

  core::Bag sources_;
  int phases_ = 0;  // finished ones
};

}  // namespace poker
