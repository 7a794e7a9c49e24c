#include "poker/mobile/controls/sliders/SelectTableThumb.h"

namespace poker {

void SelectTableThumb::setTextFormat(TextFormat format) {
  textFormat_ = std::move(format);
  updateLabelText();
}

void SelectTableThumb::updateLabelText() {
  ChipHorizontalThumb::updateLabelText();
  if (textFormat_ && !values().empty()) setCalloutText(textFormat_(snappedValue()));
}

}  // namespace poker
