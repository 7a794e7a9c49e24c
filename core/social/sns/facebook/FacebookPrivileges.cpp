#include "core/social/sns/facebook/FacebookPrivileges.h"

#include <algorithm>

#include "core/social/Social.h"
#include "core/social/sns/facebook/FacebookJSAPI.h"
#include "core/social/sns/texts.h"
#include "core/utils/ArrayUtils.h"

namespace social {

void FacebookPrivileges::initPrivileges() {
  loader_ = rt::make<FacebookAPILoader>();
  loader_->graph("/me/permissions");
  loader_->timeLimit = core::UniLoader::CRITICAL_TIME_LIMIT;
  loader_->listen(rt::Event::COMPLETE, this, &FacebookPrivileges::onLoaded);
  loader_->listen(core::UniLoader::LOAD_FAILED, this, &FacebookPrivileges::onLoaded);
  loader_->start();
}

void FacebookPrivileges::destroy() {
  Privileges::destroy();
  loader_->removeAllEventListeners();
  loader_->destroy();
}

bool FacebookPrivileges::has(std::string_view name) const {
  return std::ranges::find(granted_, name) != granted_.end();
}

void FacebookPrivileges::onLoaded() {
  if (const rt::List* permissions = loader_->response.list()) {
    for (const rt::Value& one : permissions->items) {
      if (one["status"].toText() == "granted") granted_.push_back(one["permission"].toText());
    }
  }
  Privileges::initPrivileges();
}

void FacebookPrivileges::showBox(const std::vector<std::string>& names) {
  auto* page = dynamic_cast<FacebookJSAPI*>(Social().extapi.get());
  if (!page || !page->supported) {
    Social().event(DIALOG_CLOSED);
    return;
  }
  std::vector<std::string> scope = names;
  std::ranges::replace(scope, std::string(FRIENDS), std::string("user_friends"));
  auto answer = rt::function([self = rt::Ref<FacebookPrivileges>(this)](rt::Arguments given) {
    if (!given.empty()) self->onAnswer(given[0]);
    return rt::Value();
  });
  page->execAPI(
      "login",
      {answer,
       rt::map({{"return_scopes", true}, {"auth_type", "rerequest"}, {"scope", core::ArrayUtils::join(scope)}})});
  Social().event(SNS::ANY_OVERLAY_DIALOG_OPENED);
}

void FacebookPrivileges::onAnswer(const rt::Value& answer) {
  constexpr std::string_view TRACKED[] = {"public_profile", "email", "user_friends", "publish_actions"};
  const rt::Value& scopes = answer["authResponse"]["grantedScopes"];
  if (!scopes.isText()) return;
  std::vector<std::string> kept = split(scopes.toText());
  std::erase_if(kept, [&](const std::string& name) { return std::ranges::find(TRACKED, name) == std::end(TRACKED); });
  bool isSame = kept.size() == granted_.size() &&
                std::ranges::all_of(kept, [this](const std::string& name) { return has(name); });
  if (isSame) return;
  granted_ = std::move(kept);
  Social().event(CHANGED);
  Social().event(DIALOG_CLOSED);
}

}  // namespace social
