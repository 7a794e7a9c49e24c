#pragma once

#include <string>
#include <vector>

#include "runtime/Value.h"

namespace core {

enum class Definitions {
  Classes,  // without interfaces
  All,      // functions, variables, constants and interfaces, too, and the typed vectors that are used
  Linked    // what pictures and other symbols are bound to
};

// The names of what a code package defines, such as "game.cards::Card", in its order. It is only read, never run.
//
// The source is `rt::Bytes` or the `UniLoader` that has loaded it. Throws for anything else and for a damaged package.
std::vector<std::string> getDefinitionNames(const rt::Value& source, Definitions wanted = Definitions::Classes);

}  // namespace core
