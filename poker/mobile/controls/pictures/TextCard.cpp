#include "poker/mobile/controls/pictures/TextCard.h"

#include "poker/data/room/RoomPrototypeType.h"
#include "poker/mobile/I.h"
#include "poker/mobile/resources/Assets.h"
#include "ui/core/BlendMode3D.h"

namespace poker {

rt::Ref<ui::SubTexture> TextCard::getValueTexture(const Card& card) {
  return I::assets->byName("textCard_" + Card::valueToShortStr(card.value()) + (card.red() ? "_red" : "_black"));
}
rt::Ref<ui::SubTexture> TextCard::getSuitTexture(const Card& card) {
  return I::assets->byName("textCard_" + Card::suitToStr(card.suit()));
}
rt::Ref<ui::SubTexture> TextCard::getBorderTexture(int32_t pokerType) {
  return pokerType == RoomPokerType::OMAHA ? I::assets->textCard_border_omaha() : I::assets->textCard_border_holdem();
}

void TextCard::set(std::string_view card, int32_t level, int32_t pokerType) {
  card_.setCard(rt::Value(card));
  const rt::Ref<ui::SubTexture> ground = I::assets->textCard_card_bkg();
  elementWidth_ = ground->width;
  elementHeight_ = ground->height;
  setWidth(elementWidth_);
  setHeight(elementHeight_);
  removeAllChildren();
  add({
      ui<ui::Image>().image(ground),
      ui<ui::Image>({.left = 10, .top = 3}).image(getSuitTexture(card_)),
      ui<ui::Image>({.left = 3, .top = 3}).image(getValueTexture(card_)),
  });
  if (level <= OTHER) {
    add({ui<ui::Image>()
             .image(I::assets->textCard_card_multi())
             .set(&ui::Image::setBlendMode, &ui::BlendMode3D::MULTIPLY)
             .set(&ui::Image::setAlpha, 0.3)});
  }
  if (level >= COMBINATION) add({ui<ui::Image>().image(getBorderTexture(pokerType))});
}

}  // namespace poker
