#pragma once

#include "core/social/base/Referrer.h"

namespace social {

// Reads from MyWorld's launch parameters how the player came.
class MyWorldReferrer : public Referrer {
  RT_CLASS(MyWorldReferrer, Referrer)
 public:
  MyWorldReferrer();
};

}  // namespace social
