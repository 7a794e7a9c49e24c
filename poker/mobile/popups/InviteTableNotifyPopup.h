#pragma once

#include "poker/mobile/popups/UserRelatedPopup.h"
#include "poker/mobile/show/Social.h"

namespace poker {

class NotificationData;

// A friend wants the player at his table. It goes when the invitation does: for a newer one, or once he is on his way.
class InviteTableNotifyPopup : public UserRelatedPopup {
  RT_CLASS(InviteTableNotifyPopup, UserRelatedPopup)
 public:
  void init(const ShowTableInviteNotify& record);
  void onCloseButtonClick() override;  // declines

 protected:
  void assemble() override;
  void onAddToStage() override;
  void onRemoveFromStage() override;
  std::optional<CustomPopupSettings> settings() override;
  rt::Ref<ui::Group> getCustomDescriptionGroup() override;

 private:
  void onRemoved(const NotificationData& notification);
  void accept() const;

  rt::Ref<NotificationData> invitation_;
  core::Bag seen_;
};

// Why the player didn't get to the friend who had called him.
class InviteTableFailurePopup : public CustomPopup {
  RT_CLASS(InviteTableFailurePopup, CustomPopup)
 public:
  void init(const ShowTableInviteFailure& record) { failure_ = record; }

 protected:
  void assemble() override;
  std::optional<CustomPopupSettings> settings() override;

 private:
  ShowTableInviteFailure failure_;
};

}  // namespace poker
