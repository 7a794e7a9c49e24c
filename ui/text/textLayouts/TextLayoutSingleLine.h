#pragma once

#include "ui/text/textLayouts/TextLayoutBase.h"

namespace ui {

// Everything on one line; line breaks show nothing and take no room.
class TextLayoutSingleLine : public TextLayoutBase {
 public:
  using TextLayoutBase::TextLayoutBase;
  void layoutUp() override;
  bool layoutDown() override;

 private:
  int32_t lineWidth_ = 0;  // measured, for the placing that follows
  int32_t oldWidth_ = -1;  // of the renderer when the objects were placed; -1 until then
};

}  // namespace ui
