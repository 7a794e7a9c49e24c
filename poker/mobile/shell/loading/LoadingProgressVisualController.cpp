#include "poker/mobile/shell/loading/LoadingProgressVisualController.h"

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
  sources_.once(dispatcher.get(), eventType, this, &LoadingProgressVisualController::countPhase,
                std::numeric_limits<int>::max());
  sources_.listen(dispatcher.get(), rt::ProgressEvent::PROGRESS, this, &LoadingProgressVisualController::onProgress);
}

void LoadingProgressVisualController::reset() {
  sources_.empty();
  phases_ = FIRST_LAUNCH_PHASES;
  if (progressBar) progressBar->clear();
  show(phases_);
}

void LoadingProgressVisualController::onProgress(rt::Event& event) {
  const auto* loader = dynamic_cast<core::UniLoader*>(event.currentTarget());
  if (loader && loader->bytesTotal() > 0) show(phases_ + loader->progress());
}

void LoadingProgressVisualController::show(double phases) {
  if (progressBar) progressBar->setProgress(phases / TOTAL_PHASES);
}

}  // namespace poker
