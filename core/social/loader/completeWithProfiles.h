#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/social/loader/APILoader.h"

namespace social {

// Some networks answer with ids where users are wanted. Then the loader keeps its completion back and calls this: it
// completes as soon as the profiles are there too, or fails with them. An error stays: not all of them were found.
void completeWithProfiles(APILoader& loader, const std::vector<std::string>& ids,
                          std::optional<std::vector<rt::Value>>& users);

}  // namespace social
