#pragma once

#include "poker/mobile/controls/popups/BandPopup.h"
#include "poker/mobile/show/Popups.h"

namespace poker {

// There are no free chips at present.
class AskChipsDisablePopup : public BandPopup {
  RT_CLASS(AskChipsDisablePopup, BandPopup)
 public:
  void init(const ShowAskChipsDisabled&);

 protected:
  void assemble() override;

 private:
  rt::Ref<ui::Label> label_;
  rt::Ref<ui::Button> button_;
};

}  // namespace poker
