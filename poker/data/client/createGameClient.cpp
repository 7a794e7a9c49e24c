#include "poker/data/UniverseFactory.h"
#include "poker/data/client/GameClientData.h"

namespace poker {

rt::Ref<GameClient> UniverseFactory::createGameClient(const In& data) {
  if (data.value().as<ZeltoClient>()) return rt::make<GameClient>(data);
  In client = data.value().map() ? data : In(rt::map({{"id", data.value()}}));
  // Without this key, a user who returns after a chat ban would stay banned.
  return rt::make<GameClient>(client.has("chat_denied") ? client : client.with("chat_denied", false));
}

}  // namespace poker
