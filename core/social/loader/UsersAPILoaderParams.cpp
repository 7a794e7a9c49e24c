#include "core/social/loader/UsersAPILoaderParams.h"

#include "core/utils/ArrayUtils.h"

namespace social {

std::string UsersAPILoaderParams::cacheKey() const {
  return std::to_string(type) + (withInfo ? "-true-" : "-false-") + std::to_string(limit);
}

std::string UsersAPILoaderParams::toString() const {
  std::string text = "type=" + std::to_string(type);
  if (withInfo) text += ", withInfo=1";
  if (limit != 0) text += ", limit=" + std::to_string(limit);
  if (!ids.empty()) text += ", ids=" + core::ArrayUtils::join(ids);
  if (filter) text += ", filter=1";
  if (postLimit != 0) text += ", postLimit=" + std::to_string(postLimit);
  return text;
}

}  // namespace social
