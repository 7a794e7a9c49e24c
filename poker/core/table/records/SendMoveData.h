#pragma once

#include <string>

#include "runtime/Object.h"

namespace poker {

// A move of the own player, or what he has chosen ahead.
struct SendMoveData : rt::Object {
  std::string type;        // a `Move`; a bet is a raise
  double value = 0;        // of a raise the whole bet of the round; chosen ahead, the call that he has seen
  bool automatic = false;  // chosen ahead
  bool callAny = false;    // whatever it costs by then
  bool checkFold = false;  // check, or fold where that isn't allowed
};

}  // namespace poker
