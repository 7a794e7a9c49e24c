#pragma once

#include "poker/mobile/popups/CustomPopup.h"
#include "poker/mobile/show/Social.h"

namespace poker {

// Asks whether somebody shall become a friend, or be one no longer.
class BuddiesPopup : public CustomPopup {
  RT_CLASS(BuddiesPopup, CustomPopup)
 public:
  void init(const ShowBuddies& record) { record_ = record; }

 protected:
  void assemble() override;
  std::optional<CustomPopupSettings> settings() override;
  rt::Ref<ui::Group> getContent() override;

 private:
  void confirm();

  ShowBuddies record_;
};

}  // namespace poker
