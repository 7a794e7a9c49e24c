#include "poker/core/table/commands/TournamentEndCommand.h"

#include "poker/core/service/MasterVersionControl_.h"
#include "poker/core/service/Service.h"
#include "poker/core/table/IGameController.h"
#include "poker/events/GameTableEvent.h"

namespace poker {

void TournamentEndCommand::execute_() {
  if (auto* tournament = dynamic_cast<SitngoTableData*>(table())) tournament->setTournamentStarted(false);
  proxy().dispatch<GameTableEvent>(GameTableEvent::SNG_ENDED);
  controller().sngTournamentEnd();
  Service::core().versionControl()->unlock("SNGGame");
}

}  // namespace poker
