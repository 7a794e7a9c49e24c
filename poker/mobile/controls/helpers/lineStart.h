#pragma once

#include "core/application/ApplicationInitializer.h"
#include "ui/text/ZeltoTextFormat.h"

namespace poker {

// Screens stand the same way in every language, but columns of text begin where the player begins to read.
inline bool readsFromTheRight() { return core::ApplicationInitializer::isArabic(); }
inline ui::TextAlign lineStart() { return readsFromTheRight() ? ui::TextAlign::Right : ui::TextAlign::Left; }

}  // namespace poker
