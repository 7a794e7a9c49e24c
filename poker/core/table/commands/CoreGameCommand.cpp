#include "poker/core/table/commands/CoreGameCommand.h"

#include "core/utils/Console.h"
#include "poker/core/service/Service.h"
#include "poker/core/table/Bufferizer.h"
#include "poker/core/table/Game.h"
#include "poker/data/table/JumpStateCollectionData.h"

namespace poker {
namespace {

struct TableIsGone : std::exception {};

}  // namespace

CoreGameCommand::CoreGameCommand()
    : Command([](const std::string& command, const std::exception& error) {
        if (dynamic_cast<const TableIsGone*>(&error)) return;
        if (Service::exists() && Service::core().game()) Service::core().game()->catchError(command, &error);
      }) {}

void CoreGameCommand::setModel(GameModel* model) {
  model_ = model;
  life_ = model->life();
}

GameModel& CoreGameCommand::model() const {
  if (model_->life() != life_) throw TableIsGone();
  return *model_;
}

UniverseData* CoreGameCommand::universe() const { return Service::core().universe(); }

CommandsQueue* CoreGameCommand::queue() const {
  CommandsQueue* own = Command::queue();
  return own ? own : &bufferizer().queue();
}

void CoreGameCommand::hold(const rt::Ref<Lock>& lock) const {
  if (lock) queue()->lock(lock);
}

void CoreGameCommand::updateJumps() const {
  JumpStateCollectionData* jumps = game().isReal() ? game().jumpState() : nullptr;
  if (jumps) jumps->updateAllows();
}

void CoreGameCommand::executeImmediately(GameModel& model) {
  rt::Ref<CoreGameCommand> self(this);
  setModel(&model);
  try {
    execute_();
  } catch (const TableIsGone&) {
    return;
  }
  core::log(toString() + ".executeImmediately()");
  for (const auto& next : takeAppended()) {
    if (model.life() != life_) return;
    static_cast<CoreGameCommand&>(*next).executeImmediately(model);
  }
}

}  // namespace poker
