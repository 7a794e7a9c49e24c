#pragma once

#include "poker/core/table/commands/CoreGameCommand.h"

namespace poker {

class TournamentEndCommand : public CoreGameCommand {
  RT_CLASS(TournamentEndCommand, CoreGameCommand)
 protected:
  void execute_() override;
};

}  // namespace poker
