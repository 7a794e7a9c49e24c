#include "runtime/stage/TextFormat.h"

namespace rt {

namespace {

template <class F>
void eachField(TextFormat& one, const TextFormat& other, F run) {
  run(one.font, other.font);
  run(one.size, other.size);
  run(one.color, other.color);
  run(one.bold, other.bold);
  run(one.italic, other.italic);
  run(one.underline, other.underline);
  run(one.align, other.align);
  run(one.leftMargin, other.leftMargin);
  run(one.rightMargin, other.rightMargin);
  run(one.leading, other.leading);
}

}  // namespace

void TextFormat::apply(const TextFormat& other) {
  eachField(*this, other, [](auto& mine, const auto& theirs) {
    if (theirs) mine = theirs;
  });
}

void TextFormat::intersect(const TextFormat& other) {
  eachField(*this, other, [](auto& mine, const auto& theirs) {
    if (mine != theirs) mine.reset();
  });
}

}  // namespace rt
