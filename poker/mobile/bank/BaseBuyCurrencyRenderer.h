#pragma once

#include "poker/data/payment/IPaymentPromotions.h"
#include "poker/mobile/show/Bank.h"
#include "poker/mobile/theme/Fonts.h"
#include "ui/controls/List.h"
#include "ui/scene/Scale3ImageHor.h"
#include "ui/scene/Scale3ImageVer.h"
#include "ui/scene/VGroup.h"
#include "ui/text/Label.h"

namespace poker {

// What all tiles of the bank have in common: frame, rays, a picture of how much there is, and a dark box for the
// amount. A subclass fills the box in `commitData` and places it in `updateSize`, which runs when the size of its class
// is known: tiles are small where the list has two rows of them.
//
// Tiles only show things; taps are the list's. Each is made for one entry and goes with it, so it may keep what held
// when it was made: the lobby's look and the running promotion.
class BaseBuyCurrencyRenderer : public ui::ListItemRenderer {
  RT_CLASS(BaseBuyCurrencyRenderer, ListItemRenderer)
 protected:
  using List = ui::List;

  // Subclasses go on with `makeGround`, then with their own nodes from the bottom up.
  void assemble() override;
  void makeGround(const rt::Ref<ui::IScale3TextureVer>& skin, const rt::Ref<ui::SubTexture>& rays);
  void setGround(const rt::Ref<ui::IScale3TextureVer>& skin, const rt::Ref<ui::SubTexture>& rays);
  void commitData() override;
  virtual void updateSize();

  // ---- How it looks

  bool isSmall() const;
  bool isNew() const { return isNew_; }  // the look that goes with the lobby's new header
  const PaymentPromotion& promotion() const { return promotion_; }

  // ---- Parts

  // The heap for a price: the largest that it reaches.
  void updateCurrencyIcon(double price, int32_t currency, bool hasBonus);
  const rt::Ref<ui::Image>& currencyImage() const { return currencyImage_; }
  void setMoneyBox(const rt::Ref<ui::Group>& box) const;  // gives it its ground and place

  // Caption and amount beside each other, or one above the other.
  static void setLine(ui::Group& box, bool isLine, int32_t rowGap, int32_t columnGap);

  // A band at the left, for up to three lines.
  struct Ribbon {
    rt::Ref<ui::VGroup> group;
    rt::Ref<ui::Scale3ImageHorTiled> skin;
    rt::Ref<ui::Label> good;
    rt::Ref<ui::Label> discount;
    rt::Ref<ui::Label> tickets;
  };
  Ribbon makeRibbon(const rt::Ref<ui::IScale3TextureHor>& texture, int32_t top, int32_t bottomPadding) const;
  static void showLine(ui::Label& line, const std::string& text);  // or hides it

  rt::Ref<ui::Label> makeText(const Font& font, uint32_t color = Fonts::COLOR_WHITE) const;

  // ---- Texts

  static std::string amountText(double amount);  // "12.3K"
  static bool isArabic();
  static bool hasTallLetters();  // Arabic and Chinese ones stand closer together
  struct Letters {
    std::string font;
    uint32_t color;
  };
  static Letters ribbonLetters();  // brown, or white in a font that is brown
  std::string getScratchersText(const ScratchersTicketData& ticket, double amount) const;  // how many cards that pays
  static std::string priceText(const PokerPaymentItem& item);

 private:
  rt::Ref<ui::Scale3ImageVer> skin_;
  rt::Ref<ui::Image> background_;
  rt::Ref<ui::Image> currencyImage_;
  PaymentPromotion promotion_;
  bool isNew_ = false;
  std::optional<bool> wasSmall_;
};

}  // namespace poker
