#include "poker/core/table/PureGameModel.h"

#include "poker/core/table/Bufferizer.h"
#include "poker/core/table/IGameController.h"
#include "poker/core/table/Mover.h"
#include "poker/core/table/RespectExchange.h"
#include "poker/core/table/TableManager.h"

namespace poker {
namespace {

using Client = IGameController::Client;
using Clients = IGameController::Clients;
using Cards = std::vector<Card>;

class GameControllerMock final : public IGameController {
  using Held = rt::Ref<Lock>;
  void showJumping() override {}
  void startGame(bool) override {}
  void endGame() override {}
  void updateStockHand(bool, const rt::Ref<GameIndexData>&) override {}
  void waitGameLabel(bool, bool) override {}
  void sngTournamentEnd() override {}
  void warnConnectionProblem(bool) override {}
  void showHand(const rt::Ref<Hand>&) override {}
  void hideHand() override {}
  void updateHandEquity(double) override {}
  void showMenu(const rt::Ref<MoveStartData>&) override {}
  void hideMenu() override {}
  void moveStartSound() override {}
  void moveExpiresSoundStart(int32_t, int32_t) override {}
  void moveExpiresSoundStop() override {}
  void moveSent() override {}
  void meSatDown(const Client&) override {}
  void meStoodUp(const Client&) override {}
  void meReservePlace(const Client&) override {}
  void autoRebuy(bool) override {}
  void showChatPresets(const std::vector<std::string>&) override {}
  void hideChatPresets() override {}
  void clientJoin(const Client&) override {}
  void clientLeft(const Client&) override {}
  void playerJoin(const Client&) override {}
  void playerLeft(const Client&) override {}
  void pause(const Client&, bool) override {}
  void сashSet(const Client&, double) override {}
  Held showRebuy(const Clients&, const std::vector<double>&) override { return nullptr; }
  Held giveCardsAtStart(const Clients&) override { return nullptr; }
  Held showMyCards(const Cards&) override { return nullptr; }
  Held showUserCards(const Client&, const Cards&) override { return nullptr; }
  Held addTableCards(const Cards&, bool) override { return nullptr; }
  Held startRound(const rt::Ref<RoundStartData>&) override { return nullptr; }
  Held finishRound(const rt::Ref<RoundFinishData>&) override { return nullptr; }
  Held moveStart(const rt::Ref<MoveStartData>&) override { return nullptr; }
  Held moveFinish(const rt::Ref<MoveFinishData>&) override { return nullptr; }
  Held fold(const rt::Ref<MoveFinishData>&) override { return nullptr; }
  Held check(const rt::Ref<MoveFinishData>&) override { return nullptr; }
  Held call(const rt::Ref<MoveFinishData>&) override { return nullptr; }
  Held fillPots(const std::vector<rt::Ref<PotData>>&) override { return nullptr; }
  Held returnChips(const rt::Ref<PotReturnData>&) override { return nullptr; }
  Held animateWin(const rt::Ref<WinData>&, bool) override { return nullptr; }
  Held animateMilestonHandWin(double) override { return nullptr; }
  Held animateTip(const rt::Ref<TipData>&) override { return nullptr; }
  Held giftAnimate(const rt::Ref<GiftData>&, const Client&, const Client&) override { return nullptr; }
  Held giftAnimateFromCroupier(const rt::Ref<GiftData>&, const Client&, const std::string&) override { return nullptr; }
  void giftAnimationBreak(const rt::Ref<GiftData>&) override {}
  void effectStart(const rt::Ref<EffectData>&, bool) override {}
  void effectStop(const rt::Ref<EffectData>&) override {}
  void effectUpdate(const rt::Ref<EffectData>&) override {}
};

}  // namespace

void PureGameModel::registerComponents() { components().add<TableManager, Mover, Bufferizer, RespectExchange>(); }

IGameController* PureGameModel::getGameController() {
  static GameControllerMock nobody;
  return &nobody;
}

void PureGameModel::prepare(const rt::Ref<TableData>& table) {
  GameModel::prepare(table);
  start();
  bufferizer().queue().ignoreLocks = true;
  bufferizer().queue().log = false;
  ready();
}

}  // namespace poker
