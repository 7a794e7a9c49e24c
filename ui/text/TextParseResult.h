#pragma once

#include <cstdint>
#include <vector>

#include "runtime/Event.h"
#include "ui/core/Color.h"
#include "ui/text/BitmapFont.h"
#include "ui/text/ITextElement.h"

namespace ui {

// One grapheme of a text with its metrics.
struct Char {
  double width = 0;      // of its picture
  double charWidth = 0;  // how far the pen moves on
  double height = 0;     // of the line that it needs
  double ascent = 0;     // from the top of the line to the baseline
  int32_t xOffset = 0;
  int32_t yOffset = 0;
  char16_t symbol = 0;  // the first unit; "[" for an inline element
  bool isNewLine = false;
  bool isSpace = false;    // a no-break space too
  bool isNBSpace = false;  // never breaks a line

  bool isVisible() const { return !isSpace && !isNewLine; }
};

// What draws a visible character: a glyph or an inline element.
struct TextObject {
  const BitmapChar* glyph = nullptr;
  ITextElement* element = nullptr;
  rt::Ref<rt::Object> owner;  // keeps an element or a glyph outside the fonts alive
  uint32_t color = 0;         // of a glyph, in `colors`
  // Set by the layout, inside the text.
  int32_t x = 0;
  int32_t y = 0;
  bool placed = false;  // false on lines that aren't shown
};

// A text as the parser leaves it. The k-th object belongs to the k-th visible character: whoever takes characters out
// takes their objects too.
//
// Dispatches the `TextImageLoadingEvent`s of its elements.
class TextParseResult : public rt::EventDispatcher {
  RT_CLASS(TextParseResult, EventDispatcher)
 public:
  double maxLineHeight = 0;
  double maxAscent = 0;
  bool isRTL = false;  // holds a right-to-left character
  std::vector<Char> chars;
  std::vector<TextObject> objects;
  std::vector<Color> colors{Color::WHITE};  // the first is that of the node which shows the text

  void clear();

  uint32_t addColor(const Color& color);  // gives its place
  // Keeps the first characters and their objects.
  void truncate(size_t count);
  // Passes the element's loading events on.
  void listenTo(ITextElement& element);
  // Reads the sizes of all elements anew.
  void measureElements();

 private:
  void forward(TextImageLoadingEvent& event);
  void letGo(const TextObject& object);
};

}  // namespace ui
