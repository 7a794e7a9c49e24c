#pragma once

#include "poker/data/gift/GiftPrototypeData.h"
#include "poker/mobile/controls/pictures/ImageLoader.h"

namespace poker {

// The picture of a gift.
class GiftImage : public ImageLoader {
  RT_CLASS(GiftImage, ImageLoader)
 public:
  void setGiftIdent(const std::string& ident);  // empty for none

 private:
  std::string giftIdent_;
};

// A gift in its cell.
class GiftIcon : public ui::Group {
  RT_CLASS(GiftIcon, Group)
 public:
  void setGift(const rt::Ref<GiftPrototypeData>& gift) { icon_->setGiftIdent(gift ? gift->ident() : ""); }
  GiftImage* giftImage() const { return icon_.get(); }
  void setLayers(int32_t background, int32_t picture);

 protected:
  void assemble() override;

 private:
  rt::Ref<ui::Image> background_;
  rt::Ref<GiftImage> icon_;
};

// Has a badge, for events in the feed and in toasts. A tap dispatches a click that bubbles.
class GiftEventIcon : public GiftIcon {
  RT_CLASS(GiftEventIcon, GiftIcon)
 public:
  void setLayers(int32_t background, int32_t picture, int32_t badge);
  void touchEnd(bool inside) override;

 protected:
  void assemble() override;

 private:
  rt::Ref<ui::Image> badge_;
};

}  // namespace poker
