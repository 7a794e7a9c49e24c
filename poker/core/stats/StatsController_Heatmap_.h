#pragma once

#include <map>
#include <string>

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Gathers how often each control was used. What is counted is decided by a subclass.
class StatsController_Heatmap_ : public CoreServiceComponent {
  RT_CLASS(StatsController_Heatmap_, CoreServiceComponent)
 public:
  virtual void send();  // and begins anew

 protected:
  virtual void activity(const std::string& interface, const std::string& control);
  void destroy_() override;

  using Counts = std::map<std::string, std::map<std::string, uint32_t>>;  // by screen and control
  Counts aggregated;
};

}  // namespace poker
