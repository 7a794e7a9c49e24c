#pragma once

#include "poker/core/table/CoreServiceGameComponent.h"

namespace poker {

class XProxyDataEvent;

// Keeps the records of the effects around the table and its players as the server tells them.
class Effects : public CoreServiceGameComponent {
  RT_CLASS(Effects, CoreServiceGameComponent)
 protected:
  void initialize_() override;

 private:
  void onAdded(XProxyDataEvent& event);
  void onRemoved(XProxyDataEvent& event);
  void onClientsUpdated(XProxyDataEvent& event);
};

}  // namespace poker
