#pragma once

#include <deque>
#include <vector>

#include "ui/text/TextParseResult.h"

namespace ui {

struct LineChar {
  const Char* character;
  TextObject* object;  // null for a space
};

using Paragraph = std::vector<LineChar>;

// A line of right-to-left text while it is filled, from its right end. The characters stand in visual order, so the
// line begins on the right.
class LineObject {
 public:
  std::deque<LineChar> chars;

  double width() const { return width_; }
  void unshiftChar(const LineChar& character);
  void pushChar(const LineChar& character);
  bool needSplit(double limit) const { return width_ > limit; }

  struct Split {
    std::vector<LineObject> finished;  // lines that follow at once
    size_t newIndex;                   // the leftmost character of the paragraph that is taken
  };
  // Ends a line that has just become too wide. This line becomes the finished one, `next` the one to go on with. Words
  // from left to right keep their order: their beginning stays, the rest goes on.
  Split processSplit(const Paragraph& paragraph, size_t index, double limit, LineObject& next);
  // What a no-break space binds to the line's end goes on with it, as far as it fits there.
  void passBound(LineObject& next, double limit);

 private:
  bool isRTL(size_t index) const;
  bool isSpace(size_t index) const;  // where the line may break
  int getSpaceIndex() const;
  int getSwapIndex() const;  // the end of the left-to-right run on the left edge
  LineObject splitLine(size_t count);
  void addLeft(const LineObject& line);
  Split splitLTRinRTL(const Paragraph& paragraph, size_t index, double limit, LineObject& next);
  std::vector<LineObject> splitLTRByWidth(double limit) const;

  double width_ = 0;
};

}  // namespace ui
