#include "poker/core/table/commands/CoreGameCommand.h"

#include "core/utils/Console.h"
#include "poker/core/service/Service.h"
#include "poker/core/table/Bufferizer.h"
#include "poker/core/table/Game.h"

namespace poker {

CoreGameCommand::CoreGameCommand()
    : Command([](const std::string& command, const std::exception& error) {
        if (Service::exists() && Service::core().game()) Service::core().game()->catchError(command, &error);
      }) {}

UniverseData* CoreGameCommand::universe() const { return Service::core().universe(); }

CommandsQueue* CoreGameCommand::queue() const {
  CommandsQueue* own = Command::queue();
  return own ? own : &bufferizer().queue();
}

void CoreGameCommand::executeImmediately(GameModel& model) {
  rt::Ref<CoreGameCommand> self(this);
  setModel(&model);
  execute_();
  core::log(toString() + ".executeImmediately()");
  for (const auto& next : takeAppended()) static_cast<CoreGameCommand&>(*next).executeImmediately(model);
}

}  // namespace poker
