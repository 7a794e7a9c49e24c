#pragma once

#include "ui/scene/HGroup.h"
#include "ui/text/Label.h"

namespace poker {

// What the player owns, in the bank, and what holds for the prices below.
class MoneyPanel : public ui::HGroup {
  RT_CLASS(MoneyPanel, HGroup)
 public:
  void showTerms(bool hasPrices);  // what a sale gives, and whether the prices below are real
  void setValue(double chips, double respects, double coins);

 private:
  void assemble() override;

  rt::Ref<ui::Image> badge_;
  rt::Ref<ui::Label> sale_;
  rt::Ref<ui::Label> caption_;
  rt::Ref<ui::Label> chipsRenderer_;
  rt::Ref<ui::Label> respectsRenderer_;
  rt::Ref<ui::Label> coinsRenderer_;
};

}  // namespace poker
