#pragma once

#include "runtime/Loop.h"
#include "runtime/Value.h"

namespace core {
class XEvent;
}

namespace poker {

class XProxyData;

// What the player answers to the server's offer. Said into a silence it would arrive late, perhaps in his next turn. So
// it waits until the line is heard and the server has told what has happened meanwhile. An answer that is lost with its
// line waits again. Whoever hears that the offer has ended forgets its answer.
class MoveAnswer : public rt::Object {
 public:
  explicit MoveAnswer(XProxyData* proxy);
  ~MoveAnswer() override;

  void give(const rt::Value& message);
  void send();  // if it waits; without more news, but not into a silence
  void forget() { state_ = State::NONE; }
  void onTaken();  // by the server
  bool isGiven() const { return state_ != State::NONE; }

  // ---- The line

  void onSignal();
  void onNews();
  void onRestored(core::XEvent& event);

 private:
  enum class State { NONE, WAITING, SENT };

  void catchUp();

  const rt::Ref<XProxyData> proxy_;
  State state_ = State::NONE;
  rt::Value message_;
  int64_t sentAt_ = 0;
  int64_t heardSince_ = 0;
  rt::Alarm catchingUp_;      // with what the server has said meanwhile
  double answerTime_ = 1000;  // of the server to the last one, in milliseconds; a guess before the first
};

}  // namespace poker
