#include "core/utils/MouseWheel.h"

#include "core/social/Social.h"

namespace core {

void MouseWheel::init() { social::Social().event(READY); }

}  // namespace core
