#include "poker/core/table/RespectExchange.h"

#include "poker/core/table/GameModel.h"
#include "poker/data/proxy/XProxyData.h"
#include "poker/events/GameRespectPresentEvent.h"
#include "poker/events/XProxyDataEvent.h"

namespace poker {

void RespectExchange::initialize_() {
  CoreServiceGameComponent::initialize_();
  xlisten(TCPCommand::GAME_RESPECTS_PRESENT_IN, this, &RespectExchange::onRespects);
}

void RespectExchange::onRespects(XProxyDataEvent& event) {
  proxy().dispatch<GameRespectPresentEvent>(GameRespectPresentEvent::TYPE, event.data);
}

}  // namespace poker
