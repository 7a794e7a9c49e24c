#pragma once

#include <limits>
#include <map>
#include <string>

#include "poker/core/table/CoreServiceGameComponent.h"
#include "poker/core/table/queue/GameTweenProvider.h"

namespace poker {

class CoreGameCommand;
class UserMoneyDataEvent;
class XProxyDataEvent;

// Turns the server's messages about seats and hands into commands, and sends what the own player wants of his seat.
//
// Commands wait while the screen is busy. What concerns nothing that waits, such as somebody who takes a free seat,
// happens at once.
class TableManager : public CoreServiceGameComponent {
  RT_CLASS(TableManager, CoreServiceGameComponent)
 public:
  // ---- The own player's seat. Place 0 is the first free one; without one nothing happens.

  void sitDown(int32_t place, double cash);
  void reservePlace(int32_t place);
  void standUp();
  void pauseGame();
  void resumeGame();

  // ---- His chips on the table

  bool canJoin(double cash) const;
  bool rebuyAvailable() const;
  bool canRebuy(double cash) const;
  void continueGame(double value);  // asks for this stack
  // The stack that he wants. It is topped up as soon as he isn't in a hand; with `autoCash` after each one.
  double rebuyValueRequested() const { return rebuyValueRequested_; }
  void setRebuyValueRequested(double value);
  bool isRebuyLate() const;  // until the hand is over
  void forgetRebuy() { rebuyValueRequested_ = 0; }
  bool autoCash() const { return autoCash_; }
  void setAutoCash(bool isOn);
  double myCashSync = NONE;        // his stack as the server told it last, ahead of what is shown
  bool needCashToProceed = false;  // he has lost everything, and must buy in again

  // ---- For commands

  // A top-up that can't be shown yet, since the client hasn't come or is in a hand. Not a number without one.
  double getCashSetForClient(std::string_view clientID) const;
  double extractCashSetForClient(std::string_view clientID);
  void keepCashSet(const std::string& clientID, double cash) { cashSets_[clientID] = cash; }
  // He comes back with other chips.
  void forgetCashSet(const std::string& clientID) { cashSets_.erase(clientID); }
  void reserveMyCash();  // his stack isn't available elsewhere
  // Whether he waits for the next hand, and may greet the others meanwhile.
  enum class Greeting : bool { AfterTheLabel, Now };
  void updateWaitState(Greeting greeting = Greeting::AfterTheLabel);

 protected:
  void initialize_() override;
  void initializeLately_() override;
  void semiDestroy_() override;
  void destroy_() override;

 private:
  static constexpr double NONE = std::numeric_limits<double>::quiet_NaN();

  void onGameStarted(XProxyDataEvent& event);
  void holdResult(XProxyDataEvent& event);
  void onGameEnded(XProxyDataEvent& event);
  void onTournamentEnded();
  void onUserUpdated(XProxyDataEvent& event);
  void onUserEntered(XProxyDataEvent& event);
  void onUserLeft(XProxyDataEvent& event);
  void onSatDown(XProxyDataEvent& event);
  void onStoodUp();
  void onCashSet(XProxyDataEvent& event);
  void onPaused(XProxyDataEvent& event) { setPaused(event, true); }
  void onResumed(XProxyDataEvent& event) { setPaused(event, false); }
  void setPaused(XProxyDataEvent& event, bool isPaused);
  void onCardsShown(XProxyDataEvent& event);
  void onMoney(UserMoneyDataEvent& event);
  void rememberPause();
  void resumeAfterLoss();
  void resumeIfPaused();

  enum class When : bool { InTurn, Now };
  void run(const rt::Ref<CoreGameCommand>& command, When when);
  bool isAwaited(std::string_view clientID) const;        // a command about him waits
  bool isInHandSoon(const GameClientData& client) const;  // or already
  bool placeFreeForImmediateOccupy(int32_t place) const;
  bool canWaitForNextHand() const;
  bool isCommonRoom() const;
  void setReserve(double chips);
  void reserveSeat(double cash);
  void reserveBets();
  void leaveSeat();
  void sendSitDown(int32_t place, const char* key, double value);

  bool isReal_ = false;  // also when the room has gone before the table
  bool serverGameEnded_ = true;
  bool waitLabel_ = false;
  bool isGreetingTime_ = false;  // the label has been read
  bool isGreeting_ = false;
  GameTweenProvider::Call greetingTime_ = 0;
  rt::Alarm resume_;          // of a player whom a lost line has paused
  bool isSeatAsked_ = false;  // since he stood up last
  bool autoCash_ = false;
  int32_t currency_ = 0;
  double rebuyValueRequested_ = 0;
  std::map<std::string, double, std::less<>> cashSets_;  // by client
};

}  // namespace poker
