#pragma once

#include "poker/core/entry/Chaser_.h"

namespace poker {

// Asks the player before a way leads him off his table.
class Chaser : public Chaser_ {
  RT_CLASS(Chaser, Chaser_)
};

}  // namespace poker
