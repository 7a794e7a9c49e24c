#pragma once

#include "poker/mobile/controls/lists/RuleList.h"
#include "ui/controls/Popup.h"

namespace poker {

// The rules of the weekly tournament.
class TournamentInfo : public ui::Popup {
  RT_CLASS(TournamentInfo, Popup)
 public:
  void init();
  bool closeOnTouch() const override { return true; }

 protected:
  void assemble() override;

 private:
  rt::Ref<RuleList> list_;
};

}  // namespace poker
