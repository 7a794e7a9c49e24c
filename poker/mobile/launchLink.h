#pragma once

#include "core/utils/Platform.h"

namespace poker {

// Where the link leads that has opened the program. Empty once the player is on his way there.
inline rt::Value launchLink() { return core::Platform::extparams()["social"]["refdata"]["d"]["deeplink"]; }

}  // namespace poker
