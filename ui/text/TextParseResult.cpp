#include "ui/text/TextParseResult.h"

#include <algorithm>

#include "ui/core/ObjectPool.h"
#include "ui/scene/DisplayObject.h"
#include "ui/text/TextParser.h"

namespace ui {

void TextParseResult::clear() {
  truncate(0);
  colors.resize(1);
  maxLineHeight = 0;
  maxAscent = 0;
}

uint32_t TextParseResult::addColor(const Color& color) {
  colors.push_back(color);
  return static_cast<uint32_t>(colors.size() - 1);
}

void TextParseResult::truncate(size_t count) {
  const auto removed = std::count_if(chars.begin() + static_cast<ptrdiff_t>(count), chars.end(),
                                     [](const Char& c) { return c.isVisible(); });
  chars.resize(count);
  const size_t kept = objects.size() - static_cast<size_t>(removed);
  for (size_t i = kept; i < objects.size(); ++i) {
    if (objects[i].element) letGo(objects[i]);
  }
  objects.resize(kept);
}

void TextParseResult::listenTo(ITextElement& element) {
  element.node().listen(TextImageLoadingEvent::STARTED, this, &TextParseResult::forward);
  element.node().listen(TextImageLoadingEvent::FINISHED, this, &TextParseResult::forward);
}

void TextParseResult::letGo(const TextObject& object) {
  object.element->node().unlisten(TextImageLoadingEvent::STARTED, this, &TextParseResult::forward);
  object.element->node().unlisten(TextImageLoadingEvent::FINISHED, this, &TextParseResult::forward);
  if (ObjectPool* pool = ObjectPool::instance(object.owner->classInfo())) pool->returnObject(object.owner);
}

void TextParseResult::measureElements() {
  size_t next = 0;
  for (Char& character : chars) {
    if (!character.isVisible()) continue;
    const ITextElement* element = objects[next++].element;
    if (!element) continue;
    TextParser::measureElement(*element, character);
    maxAscent = std::max(maxAscent, character.ascent);
    maxLineHeight = std::max(maxLineHeight, character.height);
  }
}

void TextParseResult::forward(TextImageLoadingEvent& event) { dispatchEvent(event.clone()); }

}  // namespace ui
