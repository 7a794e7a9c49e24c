#include "core/social/xclient/SocialClient.h"

#include "core/social/base/EnvType.h"

namespace social {

void SocialClient::setData(const rt::Value& data) {
  Client::setData(data);
  if (!data.map()) return;
  if (const rt::Value* env = data.map()->find("env")) environment = rt::fromValue<std::string>(*env);
  if (const rt::Value* record = data.map()->find("user")) user = record->isEmpty() ? nullptr : User::create(*record);
}

bool SocialClient::isStandalone() const {
  return !environment.empty() && environment != EnvType::CANVAS && environment != EnvType::EXT_CANVAS;
}

bool SocialClient::isCanvas() const { return environment.empty() || environment == EnvType::CANVAS; }

}  // namespace social
