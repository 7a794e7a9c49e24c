#pragma once

#include <optional>
#include <string>
#include <vector>

#include "poker/data/proxy/Callback.h"
#include "poker/data/proxy/RecoveryData.h"
#include "poker/data/tree/UniverseAssetData.h"

namespace core {
class XEvent;
class XOnlineState;
}  // namespace core

namespace poker {

class XProxyTCP;

// The one way of every command to the servers, and the one source of what they say:
//
//   proxy->call(TCPCommand::GAME_TABLE_ENTER_OUT, parameters, callback);
//   proxy->listen(TCPCommand::GAME_STARTED_IN, this, &TableManager::onGameStarted);   // an `XProxyDataEvent`
//
// Commands with a "/" go over HTTP, all others over the line to the main server, the master, or over a second one, the
// slave, which exists while the player is in a room of another server. Listeners see one connection: it is established
// when all lines are, and is closed at most once before the next time. Meanwhile nothing is sent, and after a loss
// whatever still arrives waits.
//
// After a loss at a table the server can put the player back there. The proxy asks for it when it opens the line, and
// says when the table is entered again.
class XProxyData : public UniverseAssetDataContainer {
  RT_CLASS(XProxyData, UniverseAssetDataContainer)
 public:
  static constexpr const char* MASTER_IDENT = "Game";
  static constexpr const char* SLAVE_IDENT = "ShootOut";

  XProxyData();
  ~XProxyData() override;
  static void describe(rt::Members<XProxyData>& m);

  // The answer comes to the callback, which is returned.
  virtual rt::Ref<Callback> call(const std::string& command, const rt::Value& parameters = {},
                                 const rt::Ref<Callback>& callback = nullptr);

  // ---- Lines. An ident that isn't one of the two above throws.

  enum class Recover : bool { No, Yes };
  // Opening the main line again gives the second one up.
  void open(const std::string& ident, const rt::Ref<core::XServerBackend>& backend, Recover recover = Recover::No);
  void close(const std::string& ident);
  void closeAll();
  void reviveAll(Recover recover = Recover::Yes);
  bool openIsReasonable(const std::string& ident, const core::XServerBackend& backend) const;
  bool checkForkWhenOpened(const std::string& ident) const;  // opening it would add a second line

  // ---- State. What concerns one line is the second one's where there is one.

  virtual std::string cid() const;  // the id under which the server knows this client; the last one while it is away
  bool masterIsAlive() const;
  bool established() const;
  bool establishing() const;
  bool restoring() const { return isRestoring_; }
  std::string connectionIdent() const;
  rt::Ref<core::XServerBackend> backend() const;
  int signalLevel() const;                         // of the main line, as the three below
  bool isHeard() const;                            // what is said into a silence arrives late, but arrives
  core::XOnlineState* onlineState() const;         // null without a line
  const rt::Ref<rt::Map>& startupRawInfo() const;  // throws while the line is down
  rt::Value ownUser() const;  // as the main server described him when the line was opened; nothing without one

  // ---- Recovery

  void setEmergencyRecovery(const rt::Ref<RecoveryData>& record);  // what to ask for when a line is lost; null: nothing
  const rt::Ref<RecoveryData>& emergencyRecovery() const { return emergency_; }
  bool recoveryInProgress() const;
  rt::Ref<RecoveryData> recoveryInfo() const;  // null unless one is in progress
  void giveUpRecovery();                       // the server has promised one, but the table never came

 protected:
  void removedFromUniverse() override;

 private:
  struct ParkedOpen {
    rt::Ref<core::XServerBackend> backend;
    bool recovers;
  };

  XProxyTCP* effective() const { return slave_ ? slave_.get() : master_.get(); }
  rt::Ref<XProxyTCP> lineOf(const std::string& ident) const;
  rt::Ref<core::XServerBackend> backendOf(const XProxyTCP& line) const;
  bool allEstablished() const;
  void openLine(XProxyTCP& line, const rt::Ref<core::XServerBackend>& backend, bool recovers);
  void dropSlave();
  void hear(XProxyTCP& line);
  void setSendLocked(bool value);
  void setReceiveLocked(bool value);

  void onEstablished(core::XEvent& event);
  void onClosed(core::XEvent& event);
  void onConnectError(core::XEvent& event);
  void onRestoring(core::XEvent& event);
  void onRestored(core::XEvent& event);
  void onSignal(core::XEvent& event) { repeat(event); }
  void onError(core::XEvent& event);
  void onData(core::XEvent& event);

  enum class Announce : bool { ToAll, AsImplemented };
  void announceEstablished(Announce how);
  void announceClosed(const core::XEvent* event);  // null: none has happened, but listeners need one
  void repeat(const core::XEvent& event);
  void announceMessage(const std::string& type, const core::XEvent& event);
  void markRecovered();
  void adopt(rt::Ref<RecoveryData>& place, const rt::Ref<RecoveryData>& record);

  rt::Ref<XProxyTCP> master_;
  rt::Ref<XProxyTCP> slave_;
  std::optional<ParkedOpen> parked_;  // of the slave, until the master stands
  rt::Ref<RecoveryData> recovery_;
  rt::Ref<RecoveryData> emergency_;
  std::string lastCid_;
  bool masterWasClosed_ = true;
  bool isRestoring_ = false;
  bool recoveryInProgress_ = false;
  bool isCloseAnnounced_ = true;  // and no establishment since
  int32_t announcements_ = 0;     // of establishments
};

}  // namespace poker
