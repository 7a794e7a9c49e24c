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
  execAPI("api", {method, params, answerTo(callback)});
}

std::string VkontakteJSAPI::getJSListenerCode(std::string_view) const { return listenerCode("VK.addCallback"); }

}  // namespace social
