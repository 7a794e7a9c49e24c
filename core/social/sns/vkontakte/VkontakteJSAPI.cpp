#include "core/social/sns/vkontakte/VkontakteJSAPI.h"

namespace social {

rt::Value VkontakteJSAPI::execAPI(const std::string& name, std::vector<rt::Value> arguments) {
  return JSAPI::execAPI("VK." + name, std::move(arguments));
}

void VkontakteJSAPI::callMethod(const std::string& name, std::vector<rt::Value> arguments) {
  arguments.insert(arguments.begin(), name);
  execAPI("callMethod", std::move(arguments));
}

void VkontakteJSAPI::callAPI(const std::string& method, const rt::Value& params, const Answer& callback) {
  execAPI("api", {method, params, rt::function([callback](rt::Arguments reply) {
                    if (callback) callback(reply.empty() ? rt::Value() : reply[0]);
                    return rt::Value();
                  })});
}

std::string VkontakteJSAPI::getJSListenerCode(std::string_view) const {
  return "function(type) {"
         " var client = " +
         element() +
         ";"
         " VK.addCallback(type, function(value) { client.jsapiEvent(type, value); });"
         " }";
}

}  // namespace social
