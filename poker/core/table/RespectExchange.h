#pragma once

#include "poker/core/table/CoreServiceGameComponent.h"

namespace poker {

class XProxyDataEvent;

// Tells the table's listeners who shows whom respect.
class RespectExchange : public CoreServiceGameComponent {
  RT_CLASS(RespectExchange, CoreServiceGameComponent)
 protected:
  void initialize_() override;

 private:
  void onRespects(XProxyDataEvent& event);
};

}  // namespace poker
