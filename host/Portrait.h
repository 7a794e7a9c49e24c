#pragma once

#include <string>

#include "runtime/Bitmap.h"

namespace host {

// The face of somebody who has no photo. Whoever is looked at twice looks the same.
rt::Ref<rt::Bitmap> drawPortrait(const std::string& id, bool isFemale);

}  // namespace host
