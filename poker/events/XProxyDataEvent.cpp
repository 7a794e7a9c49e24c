#include "poker/events/XProxyDataEvent.h"

namespace poker {

rt::Ref<rt::Event> XProxyDataEvent::clone() const {
  auto copy = rt::make<XProxyDataEvent>(type(), packet, reason);
  copy->data = data;
  copy->backend = backend;
  copy->masterIsAlive = masterIsAlive;
  copy->establishedAfterGlobalConnectionLost = establishedAfterGlobalConnectionLost;
  copy->recoverySentButRejected = recoverySentButRejected;
  return copy;
}

}  // namespace poker
