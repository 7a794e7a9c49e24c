#include "core/social/sns/plinga/PlingaJSAPI.h"

#include "core/encode/AnyJSON.h"
#include "core/utils/ArrayUtils.h"
#include "runtime/Loop.h"

namespace social {

namespace {

void answerSoon(const ExtAPI::Loaded& callback, const rt::Value& answer) {
  rt::Loop::get().after(1, [callback, answer] { callback(answer); });
}

}  // namespace

rt::Value PlingaJSAPI::execAPI(const std::string& name, std::vector<rt::Value> arguments) {
  return JSAPI::execAPI("plingaRpc." + name, std::move(arguments));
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
