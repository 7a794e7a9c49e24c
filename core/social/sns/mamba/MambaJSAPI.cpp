#include "core/social/sns/mamba/MambaJSAPI.h"

#include "core/utils/ArrayUtils.h"

namespace social {

rt::Value MambaJSAPI::execAPI(const std::string& name, std::vector<rt::Value> arguments) {
  arguments.insert(arguments.begin(), name);
  return JSAPI::execAPI("mamba.method", std::move(arguments));
}

void MambaJSAPI::message(const std::string& text, const std::string& extra, const std::vector<std::string>& ids) {
  execAPI("message", {text, extra, ids.empty() ? rt::Value(nullptr) : core::ArrayUtils::vectorToArray(ids)});
}

void MambaJSAPI::paymentsShowDialog(int price, const std::string& extra) {
  if (extra.size() > 100) throw std::invalid_argument("MambaJSAPI.paymentsShowDialog: too long extra");
  execAPI("pay", {price, extra});
}

}  // namespace social
