#pragma once

#include "poker/data/gift/GiftData.h"
#include "poker/data/user/PokerUser.h"
#include "poker/mobile/controls/events/EventRendererHelper.h"
#include "poker/mobile/popups/events/EventNotifyPopup.h"
#include "ui/text/Label.h"

namespace poker {

class AvatarLevel;

// A picture, a text, and up to two buttons. A tap on any of them closes the toast after it has done its work; one on a
// face leaves it open.
class EventNotifyTextPopup : public EventNotifyPopup {
  RT_CLASS(EventNotifyTextPopup, EventNotifyPopup)
 protected:
  void assemble() override;

  // ---- What a kind shows. Its picture is made once.

  void setAvatar(const rt::Ref<PokerUser>& user);
  void setGift(const GiftData& gift);
  void setCollection(const rt::Value& piece);  // as `CollectionEventIcon` takes it
  void setImage(const rt::Ref<ui::SubTexture>& texture);
  void setPicture(const rt::Ref<ui::Node>& picture);  // whose tap is `onLeftPic`
  void setText(const std::string& text) { label_->setText(text); }
  void setLineSpace(double times) { label_->textFormat()->lineSpace = times; }

  using ButtonData = EventRendererHelper::ButtonData;
  void showButtons(std::initializer_list<ButtonData> buttons);  // the last one is the right one

  // ---- What it does

  virtual void onLeftPic() {}
  virtual void onLeftButton() {}
  virtual void onRightButton() {}
  bool killOnRightBtn = true;

 private:
  void tapPicture();
  void tapLeft();
  void tapRight();
  void tap();

  rt::Ref<ui::Group> picture_;
  rt::Ref<ui::Label> label_;
  rt::Ref<ui::Button> buttonL_;
  rt::Ref<ui::Button> buttonR_;
};

}  // namespace poker
