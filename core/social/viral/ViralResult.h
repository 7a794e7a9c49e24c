#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/social/loader/APILoaderError.h"
#include "runtime/Value.h"

namespace social {

// How a post ended.
struct ViralResult {
  std::string postID;
  std::optional<APILoaderError> error;
  rt::Value response;
  std::vector<std::string> uids;  // whom it reached
};

}  // namespace social
