#pragma once

#include <string>
#include <vector>

#include "runtime/stage/Painter.h"
#include "runtime/stage/TextFormat.h"

typedef struct _PangoLayout PangoLayout;  // NOLINT: the library's own declaration

namespace rt {

// A part of a text that looks the same throughout.
struct TextRun {
  size_t end;  // byte behind the last one
  TextFormat format;
};

// The lines of a text, from (0, 0) on. Positions are bytes of UTF-8.
class TextLayout {
 public:
  // Without a width the lines are as long as they want to be; else they are wrapped or, unwrapped, aligned in it.
  TextLayout(const std::string& text, const std::vector<TextRun>& runs, double width, bool wrap);
  ~TextLayout();
  TextLayout(const TextLayout&) = delete;
  TextLayout& operator=(const TextLayout&) = delete;

  double width() const { return width_; }
  double height() const { return height_; }
  int lines() const;

  // ---- For editing

  Rectangle caret(size_t at) const;  // without a width
  size_t positionAt(const Point& point) const;
  size_t next(size_t at, int direction, bool word) const;  // to the end of a letter or word; -1 is back
  std::vector<Rectangle> areas(size_t begin, size_t end) const;

  void draw(Painter& painter) const;

 private:
  PangoLayout* layout_;
  double left_ = 0;  // of the lines in an unwrapped text
  double width_;
  double height_;
};

}  // namespace rt
