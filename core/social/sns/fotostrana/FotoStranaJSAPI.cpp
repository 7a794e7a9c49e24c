#include "core/social/sns/fotostrana/FotoStranaJSAPI.h"

#include "core/utils/ArrayUtils.h"

namespace social {

void FotoStranaJSAPI::call(const std::string& operation, const Loaded& callback, const rt::Value& fields) {
  execAPI("fotostrana.event", {operation, answerTo(callback), fields});
}

void FotoStranaJSAPI::paymentsShowDialog(const Order& order, const Loaded& callback) {
  call("buyItemCallback", callback,
       rt::map({{"itemId", order.itemID},
                {"name", order.name},
                {"priceFmCents", order.price},
                {"picUrl", order.picture},
                {"forwardData", order.forwardData},
                {"isDebug", order.isDebug ? 1 : 0}}));
}

void FotoStranaJSAPI::friendsInvite(const std::string& params, const std::string& text, const Loaded& callback) {
  call("invite", callback, rt::map({{"text", text}, {"params", params}}));
}

void FotoStranaJSAPI::publishWall(const std::string& text, const std::string& picture, const Loaded& callback,
                                  const std::string& callToAction, const rt::Value& urlParams) {
  auto fields = rt::map({{"imgUrl", picture}, {"text", text}});
  if (!callToAction.empty()) fields->set("callToAction", callToAction);
  if (!urlParams.isEmpty()) fields->set("urlParams", urlParams);
  call("postUserEventOnWall", callback, fields);
}

void FotoStranaJSAPI::sendMessages(MessageType type, const std::string& message, const Loaded& callback,
                                   const std::string& params, const std::vector<std::string>& friendIDs,
                                   bool showCheckAll) {
  call("sendMessages", callback,
       rt::map({{"type", static_cast<int>(type)},
                {"message", message},
                {"params", params},
                {"friendsIds", core::ArrayUtils::join(friendIDs)},
                {"showCheckAll", showCheckAll ? 1 : 0}}));
}

void FotoStranaJSAPI::sendMessageAndInvite(const std::string& message, const Loaded& callback,
                                           const std::string& params, const std::vector<std::string>& ids) {
  call("sendMessageAndInvite", callback,
       rt::map({{"message", message}, {"params", params}, {"customIds", core::ArrayUtils::join(ids)}}));
}

void FotoStranaJSAPI::showPacman(bool isShown, const Loaded& callback, const std::string& title) {
  call("notifyPopup", callback, rt::map({{"show", isShown}, {"title", title}}));
}

}  // namespace social
