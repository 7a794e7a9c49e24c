#include "poker/core/table/queue/GameTweenProvider.h"

namespace poker {

GameTweenProvider::Call GameTweenProvider::call(double seconds, std::function<void()> run) {
  Call call = ++last_;
  start(call, calls_[call] = {seconds * 1000, 0, 0, std::move(run)});
  return call;
}

void GameTweenProvider::start(Call call, Waiting& waiting) {
  waiting.since = rt::Loop::get().now();
  waiting.timer = rt::Loop::get().after(waiting.rest, [this, call] {
    auto due = calls_.extract(call);
    due.mapped().run();
  });
}

void GameTweenProvider::cancel(Call call) {
  auto found = calls_.extract(call);
  if (!found.empty()) rt::Loop::get().cancel(found.mapped().timer);
}

void GameTweenProvider::clear() {
  for (const auto& [call, waiting] : std::exchange(calls_, {})) rt::Loop::get().cancel(waiting.timer);
}

void GameTweenProvider::pause() {
  if (std::exchange(paused_, true)) return;
  for (auto& [call, waiting] : calls_) {
    rt::Loop::get().cancel(std::exchange(waiting.timer, 0));
    waiting.rest -= static_cast<double>(rt::Loop::get().now() - waiting.since);
  }
}

void GameTweenProvider::play() {
  if (!std::exchange(paused_, false)) return;
  for (auto& [call, waiting] : calls_) {
    if (waiting.timer == 0) start(call, waiting);
  }
}

}  // namespace poker
