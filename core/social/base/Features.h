#pragma once

#include "core/social/base/Component.h"

namespace social {

// What the player's network can do. Its adapter sets the flags; some are changed later by whoever knows better.
class Features : public Component {
  RT_CLASS(Features, Component)
 public:
  // ---- Posts and invitations

  bool wall = false;
  bool stream = false;
  bool friendRequest = false;
  bool multiFriendRequest = false;  // to several friends at once
  bool invite = true;
  bool invitableFriends = false;  // friends who don't play yet come in a list of their own
  bool hasInviteReferer = true;
  bool hasInviteRefdata = true;
  bool hasPublishRefdata = true;
  bool action = false;
  bool scores = false;
  bool textLimitInBytes = false;  // of UTF-8, not characters

  bool viralPublish() const { return stream || wall || friendRequest; }

  // ---- Money

  bool hasPaymentData = true;
  bool userBalance = false;
  bool gatewayBalance = false;
  bool earnCurrency = false;
  bool paymentFixedItems = false;  // items have prices of their own
  bool paymentFloatInernal = false;

  // ---- The rest

  bool extCanvasUI = false;  // the network's dialogs work in a foreign page, too
  bool shortcut = false;
  bool widget = false;
  bool dating = false;
  bool call = false;
  bool onlyAppFriends = false;
  bool like = false;
  bool groups = false;
  bool titleEditing = false;

  bool photos() const;  // the network keeps albums
};

}  // namespace social
