#pragma once

#include "ui/controls/Button.h"
#include "ui/controls/Header.h"
#include "ui/controls/Popup.h"

namespace poker {

// The frame of nearly every popup: a header with a title and a button to close it, background and paddings. A popup
// gives itself a size and fills its content.
//
// Popups that want another header, or none, make it in `createHeader`; it runs while the popup is assembled.
class MobilePopup : public ui::Popup {
  RT_CLASS(MobilePopup, Popup)
 public:
  void setTitle(std::string_view title);

  // The player closes it: the funnel hears of it, then the popup closes.
  void onCloseButtonClick() override;
  void validateUp() override;

 protected:
  void assemble() override;
  // Both may give null.
  virtual rt::Ref<ui::Header> createHeader();
  virtual rt::Ref<ui::Button> createCloseButton();
  void disposeCloseButton();

  rt::Ref<ui::Header> header_;  // the panel's `header`, too
  rt::Ref<ui::Button> closeButton_;
};

}  // namespace poker
