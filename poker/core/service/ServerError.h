#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

class XProxyDataEvent;

// Tells of the servers' errors, each by its name (`ServerErrorEvent`). It does so itself: on the service such a name
// could be that of another event.
class ServerError : public CoreServiceComponent {
  RT_CLASS(ServerError, CoreServiceComponent)
 protected:
  void preinit_() override;

 private:
  void onError(XProxyDataEvent& event);
};

}  // namespace poker
