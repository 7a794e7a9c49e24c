#pragma once

#include <string>

#include "ui/scene/VGroup.h"
#include "ui/text/Label.h"

namespace poker {

// The badge on the felt that names the player's best hand. When it is seen is its owner's affair.
class CombinationPopup : public ui::VGroup {
  RT_CLASS(CombinationPopup, VGroup)
 public:
  bool hasCombination() const { return !combination_.empty(); }
  void setCombination(std::string name);  // empty for none; the label then keeps the former one
  void showLastCombination();

 private:
  void assemble() override;

  rt::Ref<ui::Label> label_;
  std::string combination_;
};

}  // namespace poker
