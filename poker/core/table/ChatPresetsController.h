#pragma once

#include "poker/core/table/CoreServiceGameComponent.h"

namespace poker {

// Quick phrases.
class ChatPresetsController : public CoreServiceGameComponent {
  RT_CLASS(ChatPresetsController, CoreServiceGameComponent)
};

}  // namespace poker
