#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

class XProxyDataEvent;

// Tells everybody of the servers' errors, each by its name (`ServerErrorEvent`).
class ServerError : public CoreServiceComponent {
  RT_CLASS(ServerError, CoreServiceComponent)
 protected:
  void preinit_() override;

 private:
  void onError(XProxyDataEvent& event);
};

}  // namespace poker
