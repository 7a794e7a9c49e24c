#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Marks the buddies whom the player could call through his network as being on its site.
class BuddiesAvailableForCall : public CoreServiceComponent {
  RT_CLASS(BuddiesAvailableForCall, CoreServiceComponent)
 protected:
  void initialize_() override;

 private:
  void mark();
};

}  // namespace poker
