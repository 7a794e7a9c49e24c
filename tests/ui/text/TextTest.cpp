#include "tests/ui/text/TextTest.h"

#include <algorithm>
#include <map>

#include "runtime/Utf.h"

using namespace ui;

TextTest::TextTest() {
  std::u16string keys;
  for (char16_t unit = ' '; unit < 0x7F; ++unit) keys += unit;
  for (char16_t unit = 0x05D0; unit < 0x05EB; ++unit) keys += unit;
  addFont(FONT, keys + u"\u00A0");
}

void TextTest::addFont(const std::string& name, std::u16string_view keys, double advance, double lineHeight,
                       double ascent, double space) {
  auto glyphs = rt::list();
  for (char16_t unit : keys) {
    glyphs->items.push_back(rt::map({{"i", rt::toUtf8({&unit, 1})},
                                     {"w", 9},
                                     {"h", 12},
                                     {"t", 3},
                                     {"c", unit == ' ' && space > 0 ? space : advance},
                                     {"a", ascent}}));
  }
  root->assetManager()->addBitmapFont(name, texture(64, 64), rt::map({{"l", lineHeight}, {"c", glyphs}}));
}

rt::Ref<Label> TextTest::addLabel(std::string_view text, const Box& box) {
  auto label = rt::make<Label>();
  label->place(box);
  label->setTextFormat(format);
  label->setText(text);
  label->setTextRenderer(rt::make<TextRenderer>());
  root->scene()->addChild(label);
  return label;
}

TextRenderer& TextTest::renderer(const Label& label) { return static_cast<TextRenderer&>(*label.textRenderer()); }

std::u16string TextTest::shown(const Label& label) {
  const TextParseResult& result = renderer(label).textParseResult();
  std::map<int, std::map<int, char16_t>> lines;
  size_t object = 0;
  for (const Char& character : result.chars) {
    if (!character.isVisible()) continue;
    const TextObject& placed = result.objects[object++];
    if (placed.placed) lines[placed.y][placed.x] = character.symbol;
  }
  std::u16string text;
  for (const auto& [y, line] : lines) {
    if (!text.empty()) text += u'|';
    for (const auto& [x, symbol] : line) text += symbol;
  }
  return text;
}
