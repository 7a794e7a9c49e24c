#include "core/encode/AnyJSON.h"

#include <utility>

#include "core/utils/Console.h"
#include "runtime/Json.h"

namespace core {

namespace {

void bind() {
  static bool bound = false;
  if (!std::exchange(bound, true)) log("JSON: using native");
}

}  // namespace

std::string AnyJSON::encode(const rt::Value& value) {
  bind();
  return rt::writeJson(value);
}

rt::Value AnyJSON::decode(std::string_view text) {
  bind();
  rt::JsonResult result = rt::readJson(text);
  if (!result) throw SyntaxError(result.error);
  return std::move(result.value);
}

}  // namespace core
