#pragma once

#include "poker/mobile/controls/pictures/Showcase.h"
#include "ui/scene/HGroup.h"

namespace poker {

// Sample gifts, each the last of its category, for screens that have no gifts to show yet. Loads the gift shop when it
// reaches the stage, so only create it when it is needed.
class GiftSamples : public ui::HGroup {
  RT_CLASS(GiftSamples, HGroup)
 public:
  explicit GiftSamples(int32_t count, double scale = 1) : count_(count), scale_(scale) {}

 private:
  void assemble() override;
  void showGifts();

  const int32_t count_;
  const double scale_;
  std::vector<rt::Ref<Showcase>> places_;
};

}  // namespace poker
