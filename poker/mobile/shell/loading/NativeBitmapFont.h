#pragma once

#include <map>
#include <string>
#include <string_view>

#include "runtime/Bitmap.h"
#include "runtime/Xml.h"

namespace poker {

// One letter of a font that is drawn from a picture.
struct NativeBitmapChar {
  int32_t id = 0;        // the character's code
  rt::Rectangle region;  // in the font's picture
  int32_t xOffset = 0;
  int32_t yOffset = 0;
  int32_t xAdvance = 0;
};

// A font whose letters are pictures, for texts that the device's fonts can't make as splendid. Its descriptor is that
// of the usual bitmap font tools, as XML; kerning is ignored.
class NativeBitmapFont : public rt::Object {
 public:
  NativeBitmapFont(rt::Ref<rt::Bitmap> source, const rt::XmlNode& descriptor);

  const std::string& name() const { return name_; }
  int32_t size() const { return size_; }
  int32_t lineHeight() const { return lineHeight_; }
  int32_t baseline() const { return baseline_; }
  const NativeBitmapChar* getChar(int32_t code) const;  // null where the font has none

  // A new picture of the text on one line. Letters that the font lacks take no room.
  rt::Ref<rt::Bitmap> drawTextLine(std::string_view text) const;

 private:
  void addBlank();

  rt::Ref<rt::Bitmap> source_;
  std::string name_;
  int32_t size_ = 0;
  int32_t lineHeight_ = 0;
  int32_t baseline_ = 0;
  std::map<int32_t, NativeBitmapChar> chars_;  // by code
};

}  // namespace poker
