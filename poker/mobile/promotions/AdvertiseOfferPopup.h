#pragma once

#include "poker/mobile/promotions/PromotionPopup.h"
#include "poker/mobile/show/Promotions.h"

namespace poker {

// Invites the player to the tasks of an advertiser.
class AdvertiseOfferPopup : public PromotionPopup {
  RT_CLASS(AdvertiseOfferPopup, PromotionPopup)
 public:
  void init(const ShowAdvertiseOffer&);

 protected:
  void assemble() override;

 private:
  void go();

  rt::Ref<ui::Label> ribbonText_;
  rt::Ref<ui::Label> text_;
  rt::Ref<ui::Button> button_;
};

}  // namespace poker
