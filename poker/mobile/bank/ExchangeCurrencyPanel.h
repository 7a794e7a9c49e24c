#pragma once

#include "poker/mobile/bank/CurrencyHorizontalSlider.h"
#include "runtime/Loop.h"
#include "ui/controls/Radio.h"
#include "ui/controls/ToggleGroup.h"
#include "ui/scene/Image.h"
#include "ui/text/Label.h"

namespace poker {

// Where the player gives coins for chips or respects. It shows what he will get, and says an `ExchangeEvent`.
class ExchangeCurrencyPanel : public ui::Group {
  RT_CLASS(ExchangeCurrencyPanel, Group)
 public:
  void init(int32_t currency, double coins);  // with as many coins chosen; 0 leaves it to the panel
  void setCoinsCount(double count);           // that he owns

 private:
  void assemble() override;
  rt::Ref<ui::Node> makeSlider();

  void onTypeChange();
  void showCurrency(int32_t currency);
  void showValue();
  void step(double by) { slider_->setValue(slider_->value() + by); }
  void onMinus() { step(-1); }
  void onPlus() { step(1); }
  void exchange();

  int32_t currency_ = 0;
  rt::Ref<ui::ToggleGroup> types_ = rt::make<ui::ToggleGroup>();
  rt::Ref<ui::Radio> chipsButton_;
  rt::Ref<ui::Radio> respectsButton_;
  rt::Ref<ui::Label> labelRate_;
  rt::Ref<ui::Group> sliderGroup_;
  rt::Ref<CurrencyHorizontalSlider> slider_;
  rt::Ref<ui::Label> rendererExchange_;
  rt::Ref<ui::Label> notEnoughCoinsLabel_;
  rt::Ref<ui::Button> exchangeButton_;
  rt::Alarm pause_;                 // until the next exchange
  rt::Ref<ui::Group> decorations_;  // heaps of both currencies, where there is room
  rt::Ref<ui::Image> heap_;
};

}  // namespace poker
