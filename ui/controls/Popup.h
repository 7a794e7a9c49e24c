#pragma once

#include <string>

#include "ui/controls/Panel.h"
#include "ui/scene/Tween.h"

namespace ui {

// The base of dialogs, info bubbles and toasts. `PopupNavigator` shows a popup; `close` has the navigator take it away
// again. The same popup may be shown many times.
//
// It says `USER_CLOSE_POPUP` when the player closes it, and `CLOSE_POPUP` whenever it closes.
class Popup : public Panel {
  RT_CLASS(Popup, Panel)
 public:
  static constexpr const char* CLOSE_POPUP = "closePopup";
  static constexpr const char* USER_CLOSE_POPUP = "userClosePopup";
  static constexpr int32_t TWEEN_DURATION_CLOSE = 200;  // ms

  // Of popups that are made from now on; empty for none.
  static inline std::string DEFAULT_OPEN_SOUND;
  static inline std::string DEFAULT_CLOSE_SOUND;

  bool showDarkModal = false;   // darkens what lies behind it
  bool singleBlocking = false;  // no other popup is shown while it is open
  std::string soundOpen = DEFAULT_OPEN_SOUND;
  std::string soundClose = DEFAULT_CLOSE_SOUND;

  // Any touch closes it, but for those on its controls.
  virtual bool closeOnTouch() const { return false; }

  // ---- Closing. A popup that closes takes no more touches, nor do its controls: a second tap does nothing twice.

  virtual void close();
  void closeWithAnimation();
  bool closing() const { return closing_; }  // it fades, or leaves in a way of its own
  // The player's way: a close button, a touch beside it, the Back key.
  virtual void onCloseButtonClick();

  void preRender(int time) override;
  using Resting = Popup;
  Node* getNodeUnderMouse(int32_t x, int32_t y) override { return closing_ ? nullptr : Panel::getNodeUnderMouse(x, y); }

 protected:
  void onAddToStage() override;
  // Of one that leaves in a way of its own, which ends in `Popup::close`.
  void setClosing();

 private:
  void disappearComplete() { close(); }

  rt::Ref<Tween> fade_;
  double ownAlpha_ = 1;  // before it faded
  bool closing_ = false;
};

}  // namespace ui
