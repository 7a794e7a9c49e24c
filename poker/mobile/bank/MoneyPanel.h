#pragma once

#include "ui/scene/Group.h"
#include "ui/text/Label.h"

namespace poker {

// What the player owns, in the bank.
class MoneyPanel : public ui::Group {
  RT_CLASS(MoneyPanel, Group)
 public:
  void setValue(double chips, double respects, double coins);

 private:
  void assemble() override;

  rt::Ref<ui::Label> chipsRenderer_;
  rt::Ref<ui::Label> respectsRenderer_;
  rt::Ref<ui::Label> coinsRenderer_;
};

}  // namespace poker
