#include "ui/core/MobileTimeout.h"

#include <unordered_map>

#include "runtime/Loop.h"

namespace ui {

namespace {

uint32_t lastId = 0;
std::unordered_map<uint32_t, rt::Loop::TimerId> pending;

}  // namespace

uint32_t MobileTimeout::timeout(std::function<void()> call, int milliseconds) {
  uint32_t id = ++lastId;
  pending[id] = rt::Loop::get().after(milliseconds, [id, call = std::move(call)] {
    pending.erase(id);
    call();
  });
  return id;
}

void MobileTimeout::timeout_clear(uint32_t id) {
  auto found = pending.find(id);
  if (found == pending.end()) return;
  rt::Loop::TimerId timer = found->second;
  pending.erase(found);
  rt::Loop::get().cancel(timer);
}

void MobileTimeout::clearAllTimeouts() {
  for (auto& [id, timer] : std::exchange(pending, {})) rt::Loop::get().cancel(timer);
}

}  // namespace ui
