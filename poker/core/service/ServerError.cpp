#include "poker/core/service/ServerError.h"

#include "poker/core/service/Service.h"
#include "poker/events/ServerErrorEvent.h"
#include "poker/events/XProxyDataEvent.h"

namespace poker {

void ServerError::preinit_() {
  CoreServiceComponent::preinit_();
  xlisten(core::XEvent::ERROR, this, &ServerError::onError);
}

void ServerError::onError(XProxyDataEvent& event) {
  std::string type = event.data["type"].toText();
  auto error = rt::make<ServerErrorEvent>(event.data["fatal"].toBool() ? "@" + type : type);
  error->data = event.data;
  dispatchEvent(*error);
}

}  // namespace poker
