#include "poker/mobile/Features.h"
#include "poker/mobile/popups/RateMeController.h"

namespace poker {

void installPopups(Features& features) { features.controller<RateMeController>(); }

}  // namespace poker
