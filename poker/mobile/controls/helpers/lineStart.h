#pragma once

#include "core/application/ApplicationInitializer.h"
#include "ui/text/ZeltoTextFormat.h"

namespace poker {

// Screens stand the same way in every language, but columns of text begin where the player begins to read.
inline bool readsFromTheRight() { return core::ApplicationInitializer::isArabic(); }
inline ui::TextAlign lineStart() { return readsFromTheRight() ? ui::TextAlign::Right : ui::TextAlign::Left; }

// Where a label of several right-aligned lines has to end, so that these end there: Latin ones stop 3 dp earlier.
inline int32_t lineEnd(int32_t right) { return readsFromTheRight() ? right : right - 3; }

}  // namespace poker
