#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/social/loader/APILoader.h"

namespace social {

// Loads the profiles after a network has returned only ids. The loader holds back its completion and calls this, which
// then completes it, or ends it as lost if the profiles can't be loaded. An error of either is kept, and means that
// some users are missing.
void completeWithProfiles(APILoader& loader, const std::vector<std::string>& ids,
                          std::optional<std::vector<rt::Value>>& users);

}  // namespace social
