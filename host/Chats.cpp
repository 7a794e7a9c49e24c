#include "host/Host.h"
#include "host/Services.h"

namespace host {

void serveChats(Host& host) {
  host.game.on("chat_send", [&host](Session& session, const rt::Value& message) {
    const std::string text = wordsOf(rt::fromValue<std::string>(message["msg"]));
    if (message["game"].toBool()) {
      if (session.table) session.table->chat(session.player->id, text);
    } else if (session.room) {
      session.room->guests().tell(
          rt::map({{"name", "chat_message"}, {"msg", host.world.chatMessage(*session.player, text)}}));
    }
  });
}

}  // namespace host
