#pragma once

#include "runtime/stage/Stage.h"

namespace rt {

// Passes the window system's pending events to the stage and the application: touches, the mouse as a touch, its
// wheel, keys, text, URLs to open, and changes between foreground and background. Closing the window ends the loop.
// Returns false if no event was pending.
bool pumpInput(Stage& stage);

}  // namespace rt
