#include "poker/core/table/queue/Lock.h"

#include "poker/core/table/queue/CommandsQueue.h"
#include "runtime/Loop.h"

namespace poker {

void Lock::release_() {
  if (std::exchange(released_, true)) return;
  rt::Ref<Lock> self(this);
  if (auto queue = queue_.lock()) queue->unlock(this);
  dispatch(rt::Event::COMPLETE);
}

std::function<void()> Lock::completion() {
  struct Token {
    explicit Token(Lock* held) : lock(held) {}
    ~Token() {
      if (!lock->released()) rt::Loop::get().defer([lock = lock] { lock->release_(); });
    }
    Token(const Token&) = delete;
    Token& operator=(const Token&) = delete;
    rt::Ref<Lock> lock;
  };
  return [token = std::make_shared<Token>(this)] { token->lock->release_(); };
}

}  // namespace poker
