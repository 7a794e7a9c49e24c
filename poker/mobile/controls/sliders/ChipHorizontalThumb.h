#pragma once

#include <string>
#include <vector>

#include "poker/mobile/controls/callouts/BottomCallout.h"
#include "poker/mobile/theme/Fonts.h"
#include "ui/controls/SliderThumb.h"

namespace poker {

// The thumb of a slider over a list of amounts: the slider's value is a place in the list. The amount at that place
// stands in the callout.
class ChipThumbBase : public ui::SliderThumb {
  RT_CLASS(ChipThumbBase, SliderThumb)
 public:
  // In ascending order. An empty list changes nothing that is shown.
  const std::vector<double>& values() const { return values_; }
  void setValues(std::vector<double> values);
  double snappedValue() const { return snappedValue_; }  // 0 before the first list
  void setValue(double value) override;
  void setFont(const Font& font);

  // As the callout writes it, for the amounts beside it.
  static std::string amountText(double amount);

 protected:
  virtual void setCalloutText(const std::string& /*text*/) {}
  // Finds the amount and shows it; and shows it as it is.
  virtual void updateLabelText();
  void updateCalloutText();

 private:
  std::vector<double> values_;
  double snappedValue_ = 0;
  Font font_ = Fonts::FONT_15b;
};

class ChipHorizontalThumb : public ChipThumbBase {
  RT_CLASS(ChipHorizontalThumb, ChipThumbBase)
 public:
  BottomCallout* callout() const { return callout_.get(); }
  void setCalloutBottomDp(int32_t dp) { callout_->callout()->setBottomDp(dp); }

 protected:
  void assemble() override;
  void setCalloutText(const std::string& text) override { callout_->label()->setText(text); }

 private:
  rt::Ref<BottomCallout> callout_;
};

}  // namespace poker
