#include "core/social/sns/myworld/MyWorldJSAPI.h"

namespace social {

rt::Value MyWorldJSAPI::execAPI(const std::string& name, std::vector<rt::Value> arguments) {
  return JSAPI::execAPI("mailru." + name, std::move(arguments));
}

rt::Ref<rt::Map> MyWorldJSAPI::fieldsOf(const Post& post) {
  return rt::map(
      {{"title", post.title}, {"text", post.text}, {"img_url", post.image}, {"action_links", post.actionLinks}});
}

void MyWorldJSAPI::guestbookPost(const std::string& userID, const Post& post) {
  rt::Ref<rt::Map> fields = fieldsOf(post);
  fields->set("uid", userID);
  execAPI("common.guestbook.post", {fields});
}

void MyWorldJSAPI::freiendRequest(const rt::Value& friends, const std::string& text, const std::string& image) {
  execAPI("app.friends.request", {rt::map({{"image_url", image}, {"text", text}, {"friends", friends}})});
}

void MyWorldJSAPI::paymentsShowDialog(int serviceID, const std::string& name, int price) {
  execAPI("app.payments.showDialog",
          {rt::map({{"service_id", serviceID}, {"service_name", name}, {"mailiki_price", price}})});
}

std::string MyWorldJSAPI::getJSListenerCode(std::string_view) const { return listenerCode("mailru.events.listen"); }

}  // namespace social
