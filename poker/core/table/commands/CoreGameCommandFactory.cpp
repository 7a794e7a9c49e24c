#include "poker/core/table/commands/CoreGameCommandFactory.h"

#include "poker/core/table/commands/HandCommands.h"
#include "poker/core/table/commands/MoveCommands.h"
#include "poker/core/table/commands/RebuyCommands.h"
#include "poker/core/table/commands/ResultCommands.h"
#include "poker/core/table/commands/TournamentEndCommand.h"

namespace poker {

using Factory = CoreGameCommandFactory;
using Made = Factory::Made;

// ---- Hands

Made Factory::createStartGameCMD(const rt::Ref<GameStartTableData>& start, const rt::Ref<RoundStartData>& round) const {
  return rt::make<StartGameCommand>(start, round);
}
Made Factory::createGiveCardsCommand(const IGameController::Clients& clients) const {
  return rt::make<GiveCardsAtStartCommand>(clients);
}
Made Factory::createShowMyCardsCommand() const { return rt::make<ShowMyCardsCommand>(); }
Made Factory::createRoundStartCommand(const rt::Ref<RoundStartData>& round) const {
  return rt::make<RoundStartCommand>(round);
}
Made Factory::createRoundFinishCommand(const rt::Ref<RoundFinishData>& round) const {
  return rt::make<RoundFinishCommand>(round);
}
Made Factory::createFillPotCommand(const std::vector<rt::Ref<PotData>>& pots) const {
  return rt::make<FillPotCommand>(pots);
}
Made Factory::createReturnExtraCommand(const rt::Ref<PotReturnData>& chips) const {
  return rt::make<PotReturnExtraCommand>(chips);
}
Made Factory::createShowUserCardsCommand(const std::string& clientID, const Cards& cards) const {
  return rt::make<ShowUserCardsCommand>(clientID, cards);
}
Made Factory::createResultGameCommand(const rt::Ref<ResultData>& result) const {
  return rt::make<ResultGameCommand>(result);
}
Made Factory::createShowSingleResultCommand(const rt::Ref<WinData>& win) const {
  return rt::make<ShowSingleResultCommand>(win);
}
Made Factory::createEndGameCMD(const rt::Ref<ResultData>& result) const { return rt::make<EndGameCommand>(result); }
Made Factory::createTournamentEndCMD() const { return rt::make<TournamentEndCommand>(); }

// ---- Moves

Made Factory::createMoveStartCommand(const rt::Ref<MoveStartData>& move) const {
  return rt::make<MoveStartCommand>(move);
}
Made Factory::createMoveFinishCommand(const rt::Ref<MoveFinishData>& move) const {
  return rt::make<MoveFinishCommand>(move);
}

// ---- Seats and chips

Made Factory::createUserJoinCMD(const rt::Ref<GameClientData>& client, UserJoinCommand::Seat seat) const {
  return rt::make<UserJoinCommand>(client, seat);
}
Made Factory::createUserLeftCMD(const std::string& clientID) const { return rt::make<UserLeftCommand>(clientID); }
Made Factory::createMeSatDownCMD(int32_t place, double cash) const { return rt::make<MeSatDownCommand>(place, cash); }
Made Factory::createMeReservePlaceCMD(int32_t place) const { return rt::make<MeReservePlaceCommand>(place); }
Made Factory::createMeStoodUpCMD() const { return rt::make<MeStoodUpCommand>(); }
Made Factory::createPauseGameCMD(const std::string& clientID, bool isPaused) const {
  return rt::make<PauseGameCommand>(clientID, isPaused);
}
Made Factory::createClientCashSetCommand(const std::string& clientID, double cash) const {
  return rt::make<ClientCashSetCommand>(clientID, cash);
}
Made Factory::createShowRebuyCommand() const { return rt::make<ShowRebuyCommand>(); }
Made Factory::createShowRebuyCommand(const std::string& clientID, double cash) const {
  return rt::make<ShowRebuyCommand>(clientID, cash);
}
Made Factory::createSendRebuyCommand(const rt::Ref<ResultData>& result) const {
  return rt::make<SendRebuyCommand>(result);
}

}  // namespace poker
