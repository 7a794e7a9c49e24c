#include "ui/text/BitmapFont.h"

#include "runtime/Utf.h"

namespace ui {

void BitmapChar::setPicture(const SubTexture& texture, double scale) {
  atlas = texture.atlasTexture.get();
  u0 = texture.u0;
  v0 = texture.v0;
  u1 = texture.u1;
  v1 = texture.v1;
  pictureWidth = static_cast<int32_t>(texture.width * scale);
  pictureHeight = static_cast<int32_t>(texture.height * scale);
}

BitmapFont::BitmapFont(const SubTexture& region, const rt::Value& descriptor, double scale)
    : scale_(scale), lineHeight_(descriptor["l"].toNumber() * scale) {
  addToFont(region, descriptor);
}

void BitmapFont::addToFont(const SubTexture& region, const rt::Value& descriptor) {
  const rt::List* glyphs = descriptor["c"].list();
  if (!glyphs) return;
  atlases_.push_back(region.atlasTexture);
  const rt::Ref<SubTexture> picture = rt::make<SubTexture>(region.atlasTexture, 0, 0, 0, 0);
  for (const rt::Value& from : glyphs->items) {
    BitmapChar& glyph = glyphOf(rt::toUtf16(from["i"].toText()));
    picture->setParams(region.x + from["x"].toInt(), region.y + from["y"].toInt(), from["w"].toInt(),
                       from["h"].toInt());
    glyph.setPicture(*picture, scale_);
    glyph.xOffset = static_cast<int32_t>(from["l"].toInt() * scale_);
    glyph.yOffset = static_cast<int32_t>(from["t"].toInt() * scale_);
    glyph.width = picture->width * scale_;
    glyph.charWidth = from["c"].toNumber() * scale_;
    glyph.ascent = from["a"].toNumber() * scale_;
  }
}

BitmapChar& BitmapFont::glyphOf(const std::u16string& key) {
  BitmapChar** place;
  if (key.size() == 1) {
    std::unique_ptr<Page>& page = pages_[key[0] >> 8];
    if (!page) page = std::make_unique<Page>();
    place = &(*page)[key[0] & 255];
  } else {
    place = &clusters_[key];
  }
  if (!*place) *place = &glyphs_.emplace_back();
  return **place;
}

const BitmapChar* BitmapFont::getCluster(std::u16string_view key) const {
  const auto found = clusters_.find(std::u16string(key));
  return found == clusters_.end() ? nullptr : found->second;
}

}  // namespace ui
