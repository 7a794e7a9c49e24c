#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

class CollectionDataContainer;
class CollectionTradinNotificationData;
class ErrorHandlerEvent;

// Keeps the player's collections in step: it carries out the exchanges that the server announces, and looks at the list
// anew when something was refused.
class Collections : public CoreServiceComponent {
  RT_CLASS(Collections, CoreServiceComponent)
 protected:
  void initializeLately_() override;
  CollectionDataContainer& collection() const;
  void handleTradeinNotification(const CollectionTradinNotificationData& notification);

 private:
  void onCollectionAdded(rt::Event& event);
  void onTooFrequent(ErrorHandlerEvent& event);
  void reload();
};

}  // namespace poker
