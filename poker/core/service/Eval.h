#pragma once

#include <string>
#include <vector>

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

class EvalData;
class EvalNotificationData;
class StockUnitEvent;

// Runs the scripts that the game servers send with notifications and promotions, once their signature is checked.
// Scripts reach the game as "service_core" and "social".
class Eval : public CoreServiceComponent {
  RT_CLASS(Eval, CoreServiceComponent)
 public:
  // The last text of the dictionary "client" for this version, where there is one.
  static void runHotfix();

 protected:
  void initialize_() override;
  void destroy_() override;

 private:
  void onNotification(const EvalNotificationData& notification);
  void onPromotion(StockUnitEvent& event);
  static void run(EvalData& script);
  // What fails is reported, and the client goes on.
  static void run(const rt::Value& content, const std::string& sign, const std::vector<rt::Value>& arguments);
};

}  // namespace poker
