#pragma once

#include "ui/controls/IToggle.h"
#include "ui/core/IResetable.h"
#include "ui/scene/GroupProxy.h"
#include "ui/text/Label.h"

namespace ui {

class SubTexture;

class ButtonEvent : public rt::Event {
  RT_CLASS(ButtonEvent, Event)
 public:
  static constexpr const char* CLICK_DISABLED = "buttonEvent.click_disabled";

  using Event::Event;
};

// A button to push or to switch: a background skin, an icon and a label, which look different while the button is
// pressed, selected or disabled. What has no look of its own for a state keeps the one of the state "up".
//
//   ui(enter, {.bottom = 12, .centerX = 0}).look("buttonBlueWide").text("lobby.enter").click(this, &Lobby::enter)
//
// It says `MouseEvent::CLICK` when it was tapped, `Event::CHANGE` when it was selected or unselected, and
// `ButtonEvent::CLICK_DISABLED` when it was touched while disabled.
//
// What is added to a button lies inside its content, over the background. Icon and label lie there too, centred on top
// of each other until the theme gives the button a row or a column as its layout.
class Button : public GroupProxy, public IToggle, public IResetable {
  RT_CLASS(Button, GroupProxy)
 public:
  // Hears of every click on any button, before the button's listeners do.
  static inline void (*clickStatCallback)(Button&) = nullptr;

  Button() : GroupProxy(rt::make<Group>()) {}

  // ---- Text

  const std::string& label() const { return labelDisplay_->text(); }
  void setLabel(std::string_view text);
  Label* labelDisplay() const { return labelDisplay_.get(); }
  // Cuts the present text so that it fits a button of that many pixels; 0 for never.
  int32_t trimLabelByWidth() const { return trimLabelByWidth_; }
  void setTrimLabelByWidth(int32_t width);
  // For formats of different widths: the button is always as large as with this one, so that nothing beside it moves
  // when its state changes.
  void keepRoomFor(const rt::Ref<ZeltoTextFormat>& format);

  // ---- States

  bool isEnabled() const { return isEnabled_; }
  virtual void setIsEnabled(bool enabled);
  bool isSelected() const override { return isSelected_; }
  void setIsSelected(bool selected) override;
  bool isDown() const override { return isDown_; }
  void setIsDown(bool down);
  // A tap selects and unselects the button.
  bool isToggle() const { return isToggle_; }
  virtual void setIsToggle(bool toggle) { isToggle_ = toggle; }
  // So does a touch that ends elsewhere, until one begins on the button.
  bool isToggleOutside = true;

  // ---- Looks

  const rt::Ref<DisplayObject>& upSkin() const { return skins_.up; }
  const rt::Ref<DisplayObject>& downSkin() const { return skins_.down; }
  const rt::Ref<DisplayObject>& disabledSkin() const { return skins_.disabled; }
  void setUpSkin(const rt::Ref<DisplayObject>& skin);
  void setDownSkin(const rt::Ref<DisplayObject>& skin);
  void setDisabledSkin(const rt::Ref<DisplayObject>& skin);

  const rt::Ref<DisplayObject>& upIcon() const { return icons_.up; }
  const rt::Ref<DisplayObject>& downIcon() const { return icons_.down; }
  const rt::Ref<DisplayObject>& disabledIcon() const { return icons_.disabled; }
  void setUpIcon(const rt::Ref<DisplayObject>& icon);
  void setIcon(const rt::Ref<SubTexture>& texture);  // the same, from its texture
  void setDownIcon(const rt::Ref<DisplayObject>& icon);
  void setDisabledIcon(const rt::Ref<DisplayObject>& icon);
  Group* iconContainer() const { return iconContainer_.get(); }

  const rt::Ref<ZeltoTextFormat>& upTextFormat() const { return textFormats_.up; }
  const rt::Ref<ZeltoTextFormat>& downTextFormat() const { return textFormats_.down; }
  const rt::Ref<ZeltoTextFormat>& disabledTextFormat() const { return textFormats_.disabled; }
  void setUpTextFormat(const rt::Ref<ZeltoTextFormat>& format);
  void setDownTextFormat(const rt::Ref<ZeltoTextFormat>& format);
  void setDisabledTextFormat(const rt::Ref<ZeltoTextFormat>& format);

  // How far the content lies below the button's top, in dp.
  int32_t upOffsetY() const { return upOffsetY_; }
  int32_t downOffsetY() const { return downOffsetY_; }
  void setUpOffsetY(int32_t dp);
  void setDownOffsetY(int32_t dp);

  // The render layers of the content, the icon and the label.
  void setLayers(int32_t content, int32_t icon, int32_t label);

  // ---- Touches and reuse

  void touchMoveOver() override { setIsDown(true); }
  void touchMoveOut() override { setIsDown(false); }
  void touchBegan() override;
  void touchEnd(bool inside) override;

  rt::EventDispatcher& dispatcher() override { return *this; }
  void reset() override;

 protected:
  void assemble() override;
  // Fills the icon container for the present state. Subclasses may add to it.
  virtual void updateIcon();

 private:
  template <class T>
  struct Looks {
    rt::Ref<T> up;
    rt::Ref<T> down;
    rt::Ref<T> disabled;
  };
  template <class T>
  const rt::Ref<T>& present(const Looks<T>& looks) const;
  bool showsDown() const { return isEnabled_ && (isSelected_ || isDown_); }

  void updateBackground();
  void updateTextFormat();
  void updateLook();
  void logTouch(std::string_view phase) const;

  rt::Ref<Group> iconContainer_;
  rt::Ref<Label> labelDisplay_;
  rt::Ref<Label> room_;  // the same text, never seen
  Looks<DisplayObject> skins_;
  Looks<DisplayObject> icons_;
  Looks<ZeltoTextFormat> textFormats_;
  int32_t upOffsetY_ = 0;
  int32_t downOffsetY_ = 0;
  int32_t trimLabelByWidth_ = 0;
  bool isDown_ = false;
  bool isEnabled_ = true;
  bool isSelected_ = false;
  bool isToggle_ = false;
};

}  // namespace ui
