#pragma once

#include "core/utils/Bag.h"
#include "poker/mobile/bank/BaseBuyCurrencyRenderer.h"
#include "poker/mobile/controls/counters/TimerCounter.h"

namespace poker {

class AskChipsData;

// Free chips from friends. After he has asked, the player sees here how long he has to wait.
class AskChipsBankRenderer : public BaseBuyCurrencyRenderer {
  RT_CLASS(AskChipsBankRenderer, BaseBuyCurrencyRenderer)
 protected:
  void assemble() override;
  void commitData() override;
  void updateSize() override;
  void onAddToStage() override;
  void onRemoveFromStage() override;

 private:
  void showState();
  void showAmount();
  void countDown();

  AskChipsData* asking_ = nullptr;  // the tile's entry
  rt::Ref<ui::VGroup> currencyGroup_;
  rt::Ref<ui::Label> currencyText_;
  rt::Ref<ui::Label> currencyLabel_;
  rt::Ref<TimerCounter> time_;
  rt::Ref<ui::Label> freeLabel_;
  core::Bag seen_;  // emptied off the stage
  rt::Alarm tick_;
};

}  // namespace poker
