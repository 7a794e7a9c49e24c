#include "ui/text/BaseTextRenderer.h"

#include "runtime/Utf.h"
#include "ui/text/RTLProcessor.h"
#include "ui/text/TextParser.h"

namespace ui {

void BaseTextRenderer::setText(std::string_view text) {
  if (originText_ == text) return;
  originText_ = text;
  graphemes_.clear();
  xml_ = nullptr;

  std::string shown = factoryPatternParser ? factoryPatternParser->parse(originText_) : originText_;
  isHTML_ = false;
  if (shown.find_first_of("&<") != std::string::npos) {
    shown = TextParser::withLineBreaks(std::move(shown));
    isHTML_ = shown.find('<') != std::string::npos &&
              (shown.find("</") != std::string::npos || shown.find("/>") != std::string::npos);
  }
  std::u16string units = rt::toUtf16(shown);
  isRTL_ = RTLProcessor::isRTL(units);
  if (isHTML_) {
    xml_ = TextParser::createHtml(shown);
  } else {
    TextParser::unescape(units);
    if (isRTL_) units = RTLProcessor::processText(units);
    graphemes_ = Graphemizer::graphemize(units);
  }
  displayText_ = std::move(units);
  parseAgain();
}

std::string BaseTextRenderer::displayText() const { return rt::toUtf8(displayText_); }

void BaseTextRenderer::parseAgain() {
  textChanged_ = true;
  invalidate();
}

void BaseTextRenderer::setTextFormat(const rt::Ref<ZeltoTextFormat>& format) {
  if (textFormat_ == format) return;
  textFormat_ = format;
  parseAgain();
}

void BaseTextRenderer::setMultiline(bool multiline) {
  if (multiline_ == multiline) return;
  multiline_ = multiline;
  invalidate();
}

void BaseTextRenderer::setMaxLines(uint32_t lines) {
  if (maxLines_ == lines) return;
  maxLines_ = lines;
  invalidate();
}

void BaseTextRenderer::setTrimWidth(int32_t width) {
  if (trimWidth_ == width) return;
  trimWidth_ = width;
  parseAgain();
}

void BaseTextRenderer::setTrimByParent(bool trim) {
  if (trimByParent_ == trim) return;
  trimByParent_ = trim;
  if (!trim) setTrimWidth(-1);
}

void BaseTextRenderer::setSnapTrimToSpace(bool snap) {
  if (snapTrimToSpace_ == snap) return;
  snapTrimToSpace_ = snap;
  parseAgain();
}

}  // namespace ui
