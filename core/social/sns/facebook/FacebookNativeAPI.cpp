#include "core/social/sns/facebook/FacebookNativeAPI.h"

#include "core/social/sns/ILoginProvider.h"

namespace social {

void FacebookNativeAPI::assemble() {
  rt::Value answer = currentLoginProvider();
  if (const auto* provider = answer.as<ILoginProvider>()) owner_ = provider->sdk();
  sdk_ = dynamic_cast<IFacebookSDK*>(owner_.get());
}

void FacebookNativeAPI::ui(const rt::Value& params, const Answer& callback) {
  if (sdk_) return sdk_->ui(params, callback);
  if (callback) callback({});
}

void FacebookNativeAPI::logPurchase(double amount, const std::string& currency) {
  if (sdk_) sdk_->logPurchase(amount, currency);
}

void FacebookNativeAPI::showGameRequestDialog(const IFacebookSDK::GameRequest& request, const Answer& callback) {
  if (sdk_) return sdk_->showGameRequestDialog(request, callback);
  if (callback) callback({});
}

}  // namespace social
