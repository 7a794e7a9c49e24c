#pragma once

#include <span>
#include <string>
#include <string_view>

#include "runtime/Xml.h"
#include "ui/text/BitmapFont.h"
#include "ui/text/Graphemizer.h"
#include "ui/text/TextParseResult.h"
#include "ui/text/ZeltoTextFormat.h"

namespace ui {

// What a run of text is drawn with.
struct TextStyle {
  TextStyle() = default;
  // Looks the fonts up.
  TextStyle(const ZeltoTextFormat* look, std::string_view font, uint32_t colorIndex);

  const ZeltoTextFormat* format = nullptr;
  std::string_view fontName;           // borrowed
  const BitmapFont* font = nullptr;    // none where none of that name is registered
  const BitmapFont* fontHi = nullptr;  // the companion for Devanagari and Arabic
  uint32_t color = 0;                  // as in `TextObject`
};

// Turns prepared text into characters and the objects that draw them.
//
// Markup is read as XML: `font` elements change `name` and `color`, registered tags become inline elements, all others
// only contain. What a player wrote must pass `HTMLUtils.escape` before it goes into a text.
class TextParser {
 public:
  static constexpr char16_t NEW_LINE_CHAR_CODE = '\n';
  static constexpr char16_t RIGHT_TO_LEFT_MARK = 0x200F;  // shows nothing
  static constexpr char16_t DEFAULT_CHAR = '-';           // lends its metrics to a space that the font lacks

  // Elements of that name become objects of the class, which must be a `DisplayObject` and an `ITextElement`. A later
  // class for the same tag replaces the earlier one.
  static void registerTag(std::string_view tag, const rt::Class& element);

  // The text as the content of a root element "font"; null when it is not well-formed.
  static rt::Ref<rt::XmlNode> createHtml(std::string_view text);

  // Texts come with "&amp;" for "&" and "<br>" for a line break.
  static std::string withLineBreaks(std::string text);
  // Plain text writes "<" and ">" as "&lt;" and "&gt;".
  static void unescape(std::u16string& text);

  // ---- All of these append to the result; clear it first.

  static void parseHTMLString(std::string_view text, bool isRTL, const ZeltoTextFormat* format,
                              TextParseResult& result);
  // The colour is that of text outside any coloured element.
  static void parseHTMLFromXML(const rt::XmlNode* document, bool isRTL, const TextStyle& style,
                               TextParseResult& result);
  // A plain run that isn't prepared yet. Says whether it holds a right-to-left character.
  static bool parseString(std::u16string_view text, const TextStyle& style, TextParseResult& result);
  static void parseRawString(std::span<const Grapheme> graphemes, const TextStyle& style, TextParseResult& result);

  // Reads the element's present size and the offsets that its markup gives into its character.
  static void measureElement(const ITextElement& element, Char& character);
};

}  // namespace ui
