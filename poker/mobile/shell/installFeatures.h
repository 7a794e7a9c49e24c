#pragma once

#include "poker/mobile/Features.h"

namespace poker {

// Asks every feature what it brings, and registers its popups.
Features installFeatures();

}  // namespace poker
