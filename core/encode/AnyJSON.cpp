#include "core/encode/AnyJSON.h"

#include "runtime/Json.h"

namespace core {

std::string AnyJSON::encode(const rt::Value& value) { return rt::writeJson(value); }

rt::Value AnyJSON::decode(std::string_view text) {
  rt::JsonResult result = rt::readJson(text);
  if (!result) throw SyntaxError(result.error);
  return std::move(result.value);
}

}  // namespace core
