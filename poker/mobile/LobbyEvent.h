#pragma once

#include "runtime/Event.h"

namespace poker {

// What the player wants from the lobby. `PLAY_NOW` goes to the scene, the popups are asked for on the lobby screen, and
// the view tells of another screen.
class LobbyEvent : public rt::Event {
  RT_CLASS(LobbyEvent, Event)
 public:
  static constexpr const char* PLAY_NOW = "playNow";
  static constexpr const char* OPEN_SELECT_TABLE_POPUP = "openSelectTablePopup";
  static constexpr const char* OPEN_TOURNAMENT_POPUP = "openTournamentPopup";
  static constexpr const char* LOBBY_SCREEN_CHANGED = "lobbyScreenChanged";

  explicit LobbyEvent(std::string_view type = {}, bool isPlayNow = false) : Event(type), byPlayNow(isPlayNow) {}

  const bool byPlayNow;  // he pressed a button that says so
};

}  // namespace poker
