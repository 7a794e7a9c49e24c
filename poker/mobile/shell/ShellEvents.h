#pragma once

#include "poker/mobile/IMobilePoker.h"
#include "runtime/Event.h"

// What the client object tells the root object, besides `ExitEvent` and `DailyBonusEvent`.
namespace poker {

class PokerEvent : public rt::Event {
  RT_CLASS(PokerEvent, Event)
 public:
  static constexpr const char* POKER_EVENT = "pokerEvent";  // the one type

  static constexpr const char* BANNED = "banned";
  static constexpr const char* REMOVE_LOAD_SCREEN = "removeLoadScreen";   // the lobby is there
  static constexpr const char* SHOW_TOUCH_TO_START = "showTouchToStart";  // the same, but a tap is awaited
  static constexpr const char* SOCIAL_FAIL = "socialFail";                // there will be no lobby
  static constexpr const char* DESTROY = "pokerEvent.destroy";            // the client is going

  explicit PokerEvent(std::string what = {}) : Event(POKER_EVENT), command(std::move(what)) {}

  const std::string command;
};

class RestartEvent : public rt::Event {
  RT_CLASS(RestartEvent, Event)
 public:
  static constexpr const char* RESTART = "pokerRestart";

  explicit RestartEvent(std::string_view type = RESTART, Logout logout = {}) : Event(type), how(std::move(logout)) {}

  const Logout how;
};

// Something ended the client, and the player reads why before it begins anew.
class NoticeEvent : public RestartEvent {
  RT_CLASS(NoticeEvent, RestartEvent)
 public:
  static constexpr const char* NOTICE = "pokerNotice";

  explicit NoticeEvent(std::string_view type = NOTICE, std::string words = {}, Logout logout = {})
      : RestartEvent(type, std::move(logout)), text(std::move(words)) {}

  const std::string text;
};

}  // namespace poker
