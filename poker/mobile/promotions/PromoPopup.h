#pragma once

#include "poker/mobile/promotions/PromotionPopup.h"
#include "poker/mobile/show/Promotions.h"

namespace poker {

// A promotion in a few words, where it has no popup of its own: its picture, and what it is about.
class PromoPopup : public PromotionPopup {
  RT_CLASS(PromoPopup, PromotionPopup)
 public:
  void init(const ShowPromo& request);
};

}  // namespace poker
