#include "core/social/sns/plinga/PlingaJSAPI.h"

#include "core/encode/AnyJSON.h"
#include "core/utils/ArrayUtils.h"

namespace social {

rt::Value PlingaJSAPI::execAPI(const std::string& name, std::vector<rt::Value> arguments) {
  return JSAPI::execAPI("plingaRpc." + name, std::move(arguments));
}

void PlingaJSAPI::answerSoon(const Loaded& callback, const rt::Value& answer) {
  bag_.after(1, [callback, answer] { callback(answer); });
}

void PlingaJSAPI::destroy() {
  bag_.empty();
  JSAPI::destroy();
}

void PlingaJSAPI::getOwner(const Loaded& callback) { answerSoon(callback, execAPI("getOwner", {answerTo(callback)})); }

void PlingaJSAPI::getFriends(const Loaded& callback) { answerSoon(callback, execAPI("getFriends")); }

void PlingaJSAPI::getUsers(const std::vector<std::string>& ids, const Loaded& callback) {
  execAPI("getUsers", {core::ArrayUtils::vectorToArray(ids), answerTo(callback)});
}

void PlingaJSAPI::invite(const std::string& text, const rt::Value& data, const Loaded& callback) {
  execAPI("invite", {text, data, answerTo(callback)});
}

void PlingaJSAPI::buy(const std::string& productID, const std::string& currency, double amount, const rt::Value& data) {
  JSAPI::execAPI("plinga_pay",
                 {core::AnyJSON::encode(rt::map(
                     {{"product_id", productID}, {"currency", currency}, {"amount", amount}, {"data", data}}))});
}

}  // namespace social
