#include "poker/core/table/commands/CallbackCommand.h"

#include "poker/core/table/Bufferizer.h"

namespace poker {

std::string WaitCommand::toString() const {
  return CoreGameCommand::toString() + "[" + rt::Value(seconds_).toText() + "]";
}

void WaitCommand::execute_() {
  rt::Ref<CommandsQueue> held = held_ ? held_ : rt::Ref<CommandsQueue>(queue());
  held->lock(this);
  bufferizer().tween().call(seconds_, [self = rt::Ref<WaitCommand>(this), held] { held->unlock(self); });
}

}  // namespace poker
