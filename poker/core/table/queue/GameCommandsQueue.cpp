#include "poker/core/table/queue/GameCommandsQueue.h"

#include "core/utils/Console.h"
#include "poker/core/table/Bufferizer.h"
#include "poker/core/table/GameModel.h"
#include "poker/core/table/commands/CoreGameCommand.h"

namespace poker {
namespace {

constexpr size_t NAMED = 10;  // commands in the log; when many wait, their names would push all else out of it

std::string textOf(const rt::Value& key) { return key.object() ? key.object()->toString() : key.toText(); }

std::string nameOf(const Command& command) {
  std::string name = command.toString();
  for (size_t at; (at = name.find("Command")) != std::string::npos;) name.erase(at, 7);
  return name;
}

}  // namespace

void GameCommandsQueue::lock(const rt::Value& key) {
  if (ignoreLocks) return;
  if (log && key.toBool() && !isHeldBy(key)) {
    core::log("queueLock[" + std::to_string(locksCount() + 1) + "]: " + textOf(key));
  }
  CommandsQueue::lock(key);
}

void GameCommandsQueue::unlock(const rt::Value& key) {
  if (log && isHeldBy(key)) core::log("queueUnock[" + std::to_string(locksCount() - 1) + "]: " + textOf(key));
  CommandsQueue::unlock(key);
}

void GameCommandsQueue::onNextPhase() {
  if (auto* command = dynamic_cast<CoreGameCommand*>(currentCommand())) command->setModel(model_);
  if (!log || currentCommand()->phase() != Phase::EXECUTION) return;
  std::string names;
  for (size_t i = 0; i < std::min(list().size(), NAMED); ++i) names += (i > 0 ? "," : "") + nameOf(*list()[i]);
  if (list().size() > NAMED) names += " and " + std::to_string(list().size() - NAMED) + " more";
  core::log("queue:", names);
}

void GameCommandsQueue::onAllCommandsAreExecuted() { model_->proxy().dispatch(Bufferizer::QUEUE_EMPTY_EVENT); }

}  // namespace poker
