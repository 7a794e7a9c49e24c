#include "ui/text/textLayouts/TextLayoutBase.h"

#include "ui/text/TextRenderer.h"

namespace ui {

TextParseResult& TextLayoutBase::result() const { return textRenderer_.textParseResult(); }

TextAlign TextLayoutBase::textAlign() const {
  const ZeltoTextFormat* format = textRenderer_.textFormat();
  return format ? format->textAlign : TextAlign::Left;
}

}  // namespace ui
