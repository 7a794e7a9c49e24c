#include "poker/core/table/queue/Command.h"

#include "runtime/Event.h"

namespace poker {

std::string Command::toString() const {
  const char* phase = phase_ == Phase::PREPENDING  ? "[pre]"
                      : phase_ == Phase::EXECUTION ? "[exe]"
                      : phase_ == Phase::FINISHED  ? "[fin]"
                                                   : "";
  return std::string(classInfo().name()) + phase;
}

void Command::run(void (Command::*step)()) {
  rt::guarded([&] {
    try {
      (this->*step)();
    } catch (const std::exception& error) {
      if (!onError_) throw;
      onError_(toString(), error);
    }
  });
}

}  // namespace poker
