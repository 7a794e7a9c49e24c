#pragma once

#include "core/utils/Bag.h"
#include "poker/data/buddy/BuddyUserData.h"
#include "poker/mobile/controls/popups/MobilePopup.h"
#include "poker/mobile/show/Social.h"
#include "ui/controls/List.h"

namespace poker {

// The buddies whom the player can call to his table now.
class InviteTablePopup : public MobilePopup {
  RT_CLASS(InviteTablePopup, MobilePopup)
 public:
  void init(const ShowTableInvite& record);

 protected:
  void assemble() override;

 private:
  void show(const std::vector<rt::Ref<BuddyUserData>>& buddies);
  void showSend();
  void send();

  std::function<void(const std::vector<std::string>& userIDs)> invite_;
  rt::Ref<ui::List> list_;
  rt::Ref<ui::Button> sendButton_;
  rt::Ref<ui::Node> loadingClip_;
  rt::Ref<ui::Label> nothingToDisplayLabel_;
  core::Bag loading_;
};

}  // namespace poker
