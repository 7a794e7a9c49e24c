#include "poker/mobile/shell/loading/NativeBitmapFont.h"

#include <algorithm>

#include "runtime/Number.h"
#include "runtime/Utf.h"

namespace poker {

namespace {

constexpr int32_t BLANK = ' ';

double number(const rt::XmlNode& node, std::string_view attribute) { return rt::textNumber(node.attribute(attribute)); }
int32_t whole(const rt::XmlNode& node, std::string_view attribute) { return rt::toInt32(number(node, attribute)); }

}  // namespace

NativeBitmapFont::NativeBitmapFont(rt::Ref<rt::Bitmap> source, const rt::XmlNode& descriptor)
    : source_(std::move(source)) {
  for (const auto& node : descriptor.children) {
    if (node->name == "info") {
      name_ = node->attribute("face");
      size_ = whole(*node, "size");
    } else if (node->name == "common") {
      lineHeight_ = whole(*node, "lineHeight");
      baseline_ = whole(*node, "base");
    } else if (node->name == "chars") {
      for (const auto& letter : node->children) {
        if (letter->name != "char") continue;
        const int32_t id = whole(*letter, "id");
        chars_[id] = {id,
                      {number(*letter, "x"), number(*letter, "y"), number(*letter, "width"), number(*letter, "height")},
                      whole(*letter, "xoffset"),
                      whole(*letter, "yoffset"),
                      whole(*letter, "xadvance")};
      }
    }
  }
  if (!getChar(BLANK)) addBlank();
}

void NativeBitmapFont::addBlank() {
  double widths = 0;
  for (const auto& [code, letter] : chars_) widths += letter.region.width;
  const double mean = widths / static_cast<double>(std::max<size_t>(1, chars_.size()));
  chars_[BLANK] = {.id = BLANK, .xAdvance = static_cast<int32_t>(mean / 2)};
}

const NativeBitmapChar* NativeBitmapFont::getChar(int32_t code) const {
  const auto found = chars_.find(code);
  return found == chars_.end() ? nullptr : &found->second;
}

rt::Ref<rt::Bitmap> NativeBitmapFont::drawTextLine(std::string_view text) const {
  const std::u16string codes = rt::toUtf16(text);
  int width = 0;
  for (const char16_t code : codes) {
    if (const auto* letter = getChar(code)) width += letter->xAdvance;
  }
  auto line = rt::make<rt::Bitmap>(std::max(0, width), std::max(0, lineHeight_));
  int pen = 0;
  for (const char16_t code : codes) {
    const auto* letter = getChar(code);
    if (!letter) continue;
    line->copy(*source_, letter->region,
               {static_cast<double>(pen + letter->xOffset), static_cast<double>(letter->yOffset)},
               rt::Bitmap::Copy::Over);
    pen += letter->xAdvance;
  }
  return line;
}

}  // namespace poker
