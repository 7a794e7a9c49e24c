#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// The chats.
class Chats_ : public CoreServiceComponent {
  RT_CLASS(Chats_, CoreServiceComponent)
};

}  // namespace poker
