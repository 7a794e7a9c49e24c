#include "poker/mobile/Features.h"
#include "poker/mobile/promotions/SupersonicController.h"

namespace poker {

void installPromotions(Features& features) { features.controller<SupersonicController>(); }

}  // namespace poker
