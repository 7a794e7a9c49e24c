#include "core/social/base/ExtAPI.h"

#include "core/errors/nirb/Errors.h"

namespace social {

void ExtAPI::getUrl(const std::string&, const rt::Value&, const Loaded&) {
  throw core::nirb::NotImplementedError("ExtAPI.getUrl(): not implemented");
}

}  // namespace social
