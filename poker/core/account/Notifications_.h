#pragma once

#include <vector>

#include "core/data/In.h"
#include "poker/core/service/CoreServiceComponent.h"
#include "poker/data/notification/INotifications.h"

namespace poker {

class XProxyDataEvent;

// Keeps the announcements to the player in step with the game servers: it takes in what they push, and tells them what
// he has taken.
class Notifications_ : public CoreServiceComponent, public INotifications {
  RT_CLASS(Notifications_, CoreServiceComponent)
 public:
  using IDs = std::vector<std::string>;

  void addFromServer(const core::In& notification);  // also one that came with another answer, or was made here
  void removeFromServer(const IDs& ids) override;
  void removeLocally(const IDs& ids);  // the server isn't told

 protected:
  void preinit_() override;
  void initializeLately_() override;

 private:
  void onNotification(XProxyDataEvent& event);
  void onRemoved(XProxyDataEvent& event);
  static void apply(const std::string& id);
};

}  // namespace poker
