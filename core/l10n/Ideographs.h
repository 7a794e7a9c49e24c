#pragma once

#include <vector>

#include "core/l10n/CharacterSet.h"

namespace core {

// The ideographs that the Chinese fonts can show, in ascending order.
std::vector<CharacterSet::Range> ideographs();

}  // namespace core
