#include "core/social/loader/ServerReply.h"

#include "core/utils/BaseUtils.h"
#include "runtime/Json.h"

namespace social {

namespace {

// A hotel's login page, say, which answers in the place of any host.
bool isForeignPage(const rt::Value& content) {
  const std::string* text = content.text();
  return text && !core::BaseUtils::trim(*text).empty() && !rt::readJson(*text);
}

// Empty for a good reply. The first of the three keys decides.
std::string errorOf(const rt::Value& reply) {
  if (!reply.map()) return {};
  auto code = [](const rt::Value& value) { return value.toBool() ? value.toText() : "undefined"; };
  if (const rt::Value* result = reply.map()->find("result")) return result->toText() == "ok" ? "" : code(*result);
  if (const rt::Value* status = reply.map()->find("status")) {
    return status->toText() == "success" ? "" : code(reply["code"]);
  }
  const rt::Value& error = reply["error"];
  return error.toBool() ? error.toText() : "";
}

}  // namespace

ServerReply::ServerReply(core::JSONLoader& loader)
    : data(loader.data().isEmpty() ? rt::Value(rt::map()) : loader.json()) {
  // Only what reads as an empty map can be no JSON at all.
  if (!loader.loaded() || (data.map() && data.size() == 0 && isForeignPage(loader.data()))) {
    outcome = Outcome::Lost;
    error = LOST;
    return;
  }
  error = errorOf(data);
  outcome = error.empty() ? Outcome::Good : Outcome::Refused;
}

}  // namespace social
