#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "runtime/stage/DisplayObject.h"
#include "runtime/stage/KeyEvent.h"
#include "runtime/stage/TextFormat.h"

namespace rt {

class TextLayout;

enum class AutoSize : uint8_t { None, Left, Center, Right };  // which edge or middle stays where it is

// A text in a box, with two pixels of room around it. An editable one has a caret, a selection, the clipboard and input
// methods; it dispatches `Event::CHANGE` when the player changes the text, and the stage's focus events.
//
// Positions and lengths count UTF-16 units.
class TextField : public InteractiveObject {
  RT_CLASS(TextField, InteractiveObject)
 public:
  static constexpr double GUTTER = 2;

  TextField();
  ~TextField() override;

  // ---- Text

  const std::string& text() const { return text_; }
  void setText(std::string_view value);
  // Understands <b>, <i>, <u>, <br>, <p align>, <font face size color> and character references; unknown tags are left
  // out.
  void setHtmlText(std::string_view value);
  int length() const;

  // ---- Format

  // Of texts that are set from now on.
  const TextFormat& defaultTextFormat() const { return defaultFormat_; }
  void setDefaultTextFormat(const TextFormat& value);
  // Of the present text from `begin` to before `end`; -1 is the text's end.
  TextFormat textFormat(int begin = 0, int end = -1) const;
  void setTextFormat(const TextFormat& format, int begin = 0, int end = -1);

  // ---- Box

  double width() const override;
  double height() const override;
  void setWidth(double value) override;
  void setHeight(double value) override;
  AutoSize autoSize() const { return autoSize_; }
  void setAutoSize(AutoSize value);
  bool multiline() const { return multiline_; }
  void setMultiline(bool value);
  bool wordWrap() const { return wordWrap_; }
  void setWordWrap(bool value);
  double textWidth() const;
  double textHeight() const;
  int numLines() const;

  // ---- Selecting and editing

  bool selectable() const { return selectable_; }
  void setSelectable(bool value);
  bool editable() const { return editable_; }
  void setEditable(bool value);
  int maxChars() const { return maxChars_; }  // for typing; 0 is no limit
  void setMaxChars(int value) { maxChars_ = value; }
  // The characters that can be typed: single ones and ranges like "0-9"; those after a "^" cannot. A backslash makes
  // the next one plain. Empty allows all.
  const std::string& restrict() const { return restrict_; }
  void setRestrict(std::string value) { restrict_ = std::move(value); }

  int selectionBegin() const;
  int selectionEnd() const;
  int caretIndex() const;
  void setSelection(int anchor, int caret);
  void replaceSelection(std::string_view text);  // without the limits of typing

 protected:
  Rectangle ownBounds() const override;
  void drawOwn(Painter& painter) const override;

 private:
  friend class Stage;

  struct Run {
    size_t end;  // byte behind the last one
    TextFormat format;
  };

  std::string text_;
  std::vector<Run> runs_;
  TextFormat defaultFormat_;
  std::string restrict_;
  mutable std::unique_ptr<TextLayout> layout_;
  double width_ = 100;
  double height_ = 100;
  size_t anchor_ = 0;  // bytes
  size_t caret_ = 0;
  int maxChars_ = 0;
  AutoSize autoSize_ = AutoSize::None;
  bool multiline_ = false;
  bool wordWrap_ = false;
  bool selectable_ = true;
  bool editable_ = false;
};

}  // namespace rt
