#pragma once

#include "runtime/stage/Stage.h"

namespace rt {

// Hands what the window system has waiting to the stage and to the application: touches, the mouse as one touch, keys,
// texts, the way to the background and back, and the closing of the window, which ends the loop. False when nothing was
// waiting.
bool pumpInput(Stage& stage);

}  // namespace rt
