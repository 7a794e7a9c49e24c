#pragma once

#include "core/social/SNS.h"

namespace social {

// The social layer: the adapter of the network with which the player signed in. Before there is one, an object that
// knows nobody and does nothing. What listens to that one hears nothing.
inline SNS& Social() { return SNS::current(); }

}  // namespace social
