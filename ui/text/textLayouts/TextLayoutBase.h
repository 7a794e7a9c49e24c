#pragma once

#include "ui/text/TextParseResult.h"
#include "ui/text/ZeltoTextFormat.h"

namespace ui {

class TextRenderer;

// Decides where the objects of a parsed text stand and how large its renderer is. The renderer makes a new layout
// whenever it needs another kind.
class TextLayoutBase {
 public:
  explicit TextLayoutBase(TextRenderer& textRenderer) : textRenderer_(textRenderer) {}
  virtual ~TextLayoutBase() = default;
  TextLayoutBase(const TextLayoutBase&) = delete;
  TextLayoutBase& operator=(const TextLayoutBase&) = delete;

  // Measures: sets the renderer's size.
  virtual void layoutUp() = 0;
  // Places the objects inside the renderer. False when they stand where they stood.
  virtual bool layoutDown() = 0;

 protected:
  TextParseResult& result() const;
  TextAlign textAlign() const;

  // Real positions are cut to whole pixels.
  static void placeObject(TextObject& object, double x, double y) {
    object.x = static_cast<int32_t>(x);
    object.y = static_cast<int32_t>(y);
    object.placed = true;
  }

  TextRenderer& textRenderer_;
};

}  // namespace ui
