#include "poker/mobile/shell/loading/LoadingProgressVisualController.h"

#include <algorithm>
#include <limits>

#include "core/loader/UniLoader.h"
#include "device/application/Run.h"

namespace poker {

LoadingProgressVisualController& LoadingProgressVisualController::current() {
  return device::ofRun<LoadingProgressVisualController>();
}

void LoadingProgressVisualController::countPhase() { show(++phases_); }

void LoadingProgressVisualController::skip(int count) {
  show(phases_ += count);
  if (progressBar) progressBar->catchUp();
}

void LoadingProgressVisualController::add(const rt::Ref<rt::EventDispatcher>& dispatcher, std::string_view eventType) {
  std::erase_if(sources_, [](const Source& source) { return !source.dispatcher; });
  if (std::ranges::any_of(sources_, [&](const Source& source) { return source.dispatcher.get() == dispatcher; })) {
    return;
  }
  sources_.push_back({dispatcher, std::string(eventType)});
  dispatcher->listen(eventType, this, &LoadingProgressVisualController::onPhaseEnd, std::numeric_limits<int>::max());
  dispatcher->listen(rt::ProgressEvent::PROGRESS, this, &LoadingProgressVisualController::onProgress);
}

void LoadingProgressVisualController::reset() {
  for (const Source& source : std::exchange(sources_, {})) forget(source);
  phases_ = FIRST_LAUNCH_PHASES;
  if (progressBar) progressBar->clear();
  show(phases_);
}

void LoadingProgressVisualController::onPhaseEnd(rt::Event& event) {
  const auto source =
      std::ranges::find_if(sources_, [&](const Source& one) { return one.dispatcher.get() == event.currentTarget(); });
  if (source == sources_.end()) return;
  forget(*source);
  sources_.erase(source);
  countPhase();
}

void LoadingProgressVisualController::onProgress(rt::Event& event) {
  const auto* loader = dynamic_cast<core::UniLoader*>(event.currentTarget());
  if (loader && loader->bytesTotal() > 0) show(phases_ + loader->progress());
}

void LoadingProgressVisualController::forget(const Source& source) {
  const rt::Ref<rt::EventDispatcher> dispatcher = source.dispatcher.lock();
  if (!dispatcher) return;
  dispatcher->unlisten(source.eventType, this, &LoadingProgressVisualController::onPhaseEnd);
  dispatcher->unlisten(rt::ProgressEvent::PROGRESS, this, &LoadingProgressVisualController::onProgress);
}

void LoadingProgressVisualController::show(double phases) {
  if (progressBar) progressBar->setProgress(phases / TOTAL_PHASES);
}

}  // namespace poker
