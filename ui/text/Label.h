#pragma once

#include <string>
#include <string_view>

#include "ui/scene/InstanceGroup.h"
#include "ui/text/BaseTextRenderer.h"

namespace ui {

// A text on the screen, plain or with the markup of `TextParser`. It draws nothing until it has a renderer: the theme
// gives unnamed labels theirs when they reach the stage; others get one from their owner, once. What is set before that
// is kept for it.
class Label : public InstanceGroup {
  RT_CLASS(Label, InstanceGroup)
 public:
  const std::string& text() const { return text_; }
  void setText(std::string_view text);
  const rt::Ref<ZeltoTextFormat>& textFormat() const { return textFormat_; }
  void setTextFormat(const rt::Ref<ZeltoTextFormat>& format);
  // A format of the label's own.
  void setFont(const std::string& fontName, uint32_t color = 0xFFFFFF, TextAlign align = TextAlign::Left);

  // Several lines instead of one, at most `maxLines`; 0 means no limit.
  bool multiline() const { return multiline_; }
  void setMultiline(bool multiline);
  uint32_t maxLines() const { return maxLines_; }
  void setMaxLines(uint32_t lines);

  // Plain text that is wider, in pixels, is cut and ends in ".."; nothing above 0 means never.
  int32_t trimWidth() const { return trimWidth_; }
  void setTrimWidth(int32_t width);
  // Cut at the label's own width.
  bool trimByParent() const { return trimByParent_; }
  void setTrimByParent(bool trim);
  // Cut at the last space, without the dots.
  bool snapTrimToSpace() const { return snapTrimToSpace_; }
  void setSnapTrimToSpace(bool snap);

  BaseTextRenderer* textRenderer() const { return textRenderer_.get(); }
  void setTextRenderer(const rt::Ref<BaseTextRenderer>& renderer);

  std::string textureInstanceKey() const override { return text_; }
  void dispose() override;

 protected:
  void assemble() override;

 private:
  std::string text_;
  rt::Ref<ZeltoTextFormat> textFormat_;
  rt::Ref<BaseTextRenderer> textRenderer_;
  uint32_t maxLines_ = 0;
  int32_t trimWidth_ = -1;
  bool multiline_ = false;
  bool trimByParent_ = false;
  bool snapTrimToSpace_ = false;
};

}  // namespace ui
