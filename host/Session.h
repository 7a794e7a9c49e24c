#pragma once

#include <deque>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "host/Player.h"
#include "runtime/Loop.h"

namespace host {

class GameHost;
class Room;
class Table;

// The socket on which a session speaks at the moment.
class Line : public rt::EventDispatcher {
 public:
  virtual void write(std::string_view frame) = 0;
  virtual void leave() = 0;   // without a word
  virtual void finish() = 0;  // after the last one
};

// One running client, across its connections. Handlers answer it:
//
//   session.send(rt::map({{"name", "room_entered"}, {"room", room}}));
//
// A session without a server serves a test that needs no sockets: `onMessage` hears what the client would.
class Session : public rt::Object {
 public:
  const std::string id;         // the client's, in messages
  const std::string key;        // with which the client restores the session
  const std::string backendId;  // what it said at its authorisation
  const std::string credential;
  const rt::Value extra;
  rt::Ref<Player> player;  // null where the host knows no accounts

  // Where he is; null for nowhere.
  Room* room = nullptr;
  Table* table = nullptr;
  std::string formerTable;  // its id, which he has left

  explicit Session(int number, std::string backend = {}, std::string auth = {}, rt::Value more = {});
  Session(std::string name, rt::Ref<Player> whose, rt::Value more)
      : id(std::move(name)), extra(std::move(more)), player(std::move(whose)) {}

  // ---- Speaking. Frames are numbered, and kept until a restore says that they arrived.

  void send(const rt::Value& message);
  void sendPacked(const rt::Value& message);
  void refuse(const rt::Value& request, std::string_view code);  // an empty code refuses nothing
  void sendText(const std::string& body);
  void skipNumber() { ++lastSent; }

  // Takes what is sent instead of the line. It may look at everything, but what it has to say comes in a later turn.
  using Hear = std::function<void(const rt::Value& message)>;
  Hear onMessage;

  // ---- Ending

  bool isConnected() const { return line_ || onMessage; }
  void drop();  // the socket, without a word; the client may come back
  // The session itself. The client still hears the error, such as "banned".
  void end(const std::string& error = {});

  bool isSilent = false;  // neither hears nor says anything, as on a dead line

  int lastReceived = -1;
  int lastSent = 0;

 private:
  friend class GameHost;
  struct Frame {
    int number;
    std::string text;
  };
  static constexpr size_t MOST_KEPT = 1000;

  void take(Line* line);
  bool resend(int lastArrived);
  void lineLost();
  void expire();

  GameHost* host_ = nullptr;
  Line* line_ = nullptr;
  std::deque<Frame> unconfirmed_;
  int lastForgotten_ = 0;  // the highest number that isn't kept any more
  rt::Alarm leaving_;
};

// Sessions that hear the same messages: those in a room, at a table, in a chat.
class Audience {
 public:
  void add(Session& session);
  bool remove(const Session& session);  // false when it wasn't there
  bool has(const Session& session) const;
  bool empty() const { return sessions_.empty(); }
  const std::vector<rt::Ref<Session>>& sessions() const { return sessions_; }

  void tell(const rt::Value& message, const Session* except = nullptr) const;

 private:
  std::vector<rt::Ref<Session>> sessions_;
};

}  // namespace host
