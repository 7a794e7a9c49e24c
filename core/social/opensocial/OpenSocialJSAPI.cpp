#include "core/social/opensocial/OpenSocialJSAPI.h"

#include "core/utils/Console.h"

namespace social {

rt::Value OpenSocialJSAPI::execAPI(const std::string& name, std::vector<rt::Value> arguments) {
  arguments.insert(arguments.begin(), name);
  return JSAPI::execAPI("social.opensocial.callMethod", std::move(arguments));
}

void OpenSocialJSAPI::requestPayment(const rt::Value& request, const Answer& answer) {
  execAPI("zeltoOS.requestPayment", {request, answerTo(answer)});
}

void OpenSocialJSAPI::getPeople(const rt::Value& query, const Answer& answer) {
  execAPI("zeltoOS.js_people_get", {query, answerTo(answer)});
}

void OpenSocialJSAPI::requestShareApp(const rt::Value& recipients, const rt::Value& message, const Answer& answer,
                                      const rt::Value& params) {
  execAPI("zeltoOS.requestShareApp", {recipients, message, answerTo(answer), params});
}

void OpenSocialJSAPI::sendMessage(const rt::Value& recipients, const rt::Value& message, const Answer& answer) {
  execAPI("zeltoOS.sendMessage", {recipients, message, answerTo(answer)});
}

void OpenSocialJSAPI::createActivity(const rt::Value& activity, const Answer& answer) {
  execAPI("zeltoOS.createActivity", {activity, answerTo(answer)});
}

std::optional<rt::Value> OpenSocialJSAPI::getResponse(const rt::Value& reply, const std::string& where) {
  const rt::Value& code = reply["errorCode_"];
  const rt::Value& message = reply["errorMessage_"];
  if (code.toBool() || message.toBool()) {
    core::log("OpenSocialViral." + where + ": error code=" + code.toText() + ", message=" + message.toText());
    return std::nullopt;
  }
  return reply["data_"].toBool() ? reply["data_"] : rt::Value(rt::map());
}

}  // namespace social
