#pragma once

#include <vector>

#include "core/l10n/locale/Locale.h"

namespace core::locale {

// The ideographs that the Chinese fonts can show, in ascending order.
std::vector<Range> ideographs();

}  // namespace core::locale
