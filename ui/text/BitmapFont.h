#pragma once

#include <array>
#include <deque>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "runtime/Value.h"
#include "ui/core/SubTexture.h"

namespace ui {

// One glyph: how it stands on its line, and its picture.
struct BitmapChar {
  double ascent = 0;     // from the top of the line to the baseline
  double charWidth = 0;  // how far the pen moves on
  double width = 0;      // of the picture on screen
  int32_t xOffset = 0;   // of the picture from the pen
  int32_t yOffset = 0;   // of the picture from the top of the line

  AtlasTexture* atlas = nullptr;  // none while a glyph that was just drawn waits for its upload
  float u0 = 0;
  float v0 = 0;
  float u1 = 0;
  float v1 = 0;
  int32_t pictureWidth = 0;  // as drawn, in whole pixels
  int32_t pictureHeight = 0;

  void setPicture(const SubTexture& texture, double scale);
};

// A font whose glyphs are pictures in atlases, keyed by grapheme. A descriptor is an object with the line height "l"
// and the list of glyphs "c": key "i", picture "x", "y", "w", "h" inside the atlas region, offsets "l" and "t",
// advance "c" and ascent "a".
//
// Lives for the whole run; its glyphs never move. After a lost context the atlases get new textures, and nothing
// changes here.
class BitmapFont : public rt::Object {
 public:
  BitmapFont(const SubTexture& region, const rt::Value& descriptor, double scale = 1);

  // Adds the glyphs of a further volume, at the font's own scale. A glyph that is there already is replaced.
  void addToFont(const SubTexture& region, const rt::Value& descriptor);

  // Null where the font lacks the key.
  const BitmapChar* getChar(std::u16string_view key) const {
    if (key.size() != 1) return getCluster(key);
    const Page* page = pages_[key[0] >> 8].get();
    return page ? (*page)[key[0] & 255] : nullptr;
  }
  double lineHeight() const { return lineHeight_; }

 private:
  using Page = std::array<BitmapChar*, 256>;

  const BitmapChar* getCluster(std::u16string_view key) const;
  BitmapChar& glyphOf(const std::u16string& key);

  double scale_;
  double lineHeight_;
  std::deque<BitmapChar> glyphs_;
  std::array<std::unique_ptr<Page>, 256> pages_;  // glyphs of a single unit, by its high byte
  std::unordered_map<std::u16string, BitmapChar*> clusters_;
  std::vector<rt::Ref<AtlasTexture>> atlases_;
};

}  // namespace ui
