#pragma once

#include "poker/mobile/controls/lists/RuleList.h"
#include "poker/mobile/controls/popups/InfoPopup.h"

namespace poker {

// The rules of the weekly tournament.
class TournamentInfo : public InfoPopup {
  RT_CLASS(TournamentInfo, InfoPopup)
 public:
  void init();

 protected:
  void assemble() override;

 private:
  rt::Ref<RuleList> list_;
};

}  // namespace poker
