#pragma once

#include "ui/controls/Popup.h"

namespace ui {

class PopupScreenEvent : public rt::Event {
  RT_CLASS(PopupScreenEvent, Event)
 public:
  static constexpr const char* SHOWN = "popupScreenEvent.Shown";  // drawn for the first time since it came on stage

  using Event::Event;
};

// Holds one popup and covers the whole stage, so that nothing below takes touches. It keeps the popup inside the stage
// and says `Popup::CLOSE_POPUP` when the popup closed; then it is of no more use.
class PopupScreen : public Group {
  RT_CLASS(PopupScreen, Group)
 public:
  // Without `centered` the popup stands by its own anchors. The padding keeps it away from the stage's edges, in
  // pixels.
  PopupScreen(const rt::Ref<Popup>& popup, bool centered, int32_t boundPadding = 0, bool closeOnBgTouch = true);

  std::string screenID;
  int32_t depthPriority = 0;  // among the popups that stay on top
  uint32_t order = 0;         // in which they were opened
  const rt::Ref<Popup>& popup() const { return popup_; }
  bool closeOnBgTouch() const { return closeOnBgTouch_; }  // a touch beside the popup closes it

  void touchBegan() override;
  void render(int time) override;
  using Resting = PopupScreen;

 protected:
  void assemble() override;
  rt::Ref<LayoutBase> getLayout() override;
  void onRemoveFromStage() override;

 private:
  void onClosePopup();

  const rt::Ref<Popup> popup_;
  const bool centered_;
  const int32_t boundPadding_;
  const bool closeOnBgTouch_;
  bool notShown_ = true;
};

}  // namespace ui
