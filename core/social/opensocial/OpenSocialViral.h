#pragma once

#include "core/social/viral/Viral.h"

namespace social {

// Invites, posts and writes messages through the container. A network chooses the ways that it has.
class OpenSocialViral : public Viral {
  RT_CLASS(OpenSocialViral, Viral)
 protected:
  void publishInvite(ViralRequest& request) override { extPublishInvite(request); }
  void publishStream(ViralRequest& request) override { extPublishActivity(request); }

  // ---- The ways. Each reports how the request ends. What is extra goes over the usual fields.

  void extPublishInvite(ViralRequest& request, const rt::Value& recipients = nullptr);
  void extPublishActivity(ViralRequest& request, const rt::Value& extra = {});
  // These reach one user and throw without him.
  void extPublishRequestViaSendMessage(ViralRequest& request, const rt::Value& extra = {});
  void extPublishWallViaSendMessage(ViralRequest& request);
  void publishRequestViaRPCMessagesSend(ViralRequest& request, const rt::Value& extra = {});

  // An invitation's answer says how many it has reached.
  std::function<void(const rt::Value& reply)> onInvite(ViralRequest& request);

  // ---- What the network takes, in characters, or in bytes where it counts those

  int INVITE_TITLE_MAX = 50;
  int INVITE_TEXT_MAX = 200;
  int NOTIFICATION_TITLE_MAX = 50;
  int NOTIFICATION_TEXT_MAX = 200;
  int ACTIVITY_TITLE_MAX = 50;
  int ACTIVITY_TEXT_MAX = 200;
  bool tellsPostID = true;  // a post that was published is answered with something

 private:
  rt::Ref<rt::Map> messageOf(const ViralRequest& request, const char* step) const;
};

}  // namespace social
