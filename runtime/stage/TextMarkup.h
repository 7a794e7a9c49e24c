#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "runtime/stage/TextLayout.h"

namespace rt {

// A text with simple markup, taken apart. Nothing in it is an error: what isn't understood is left out.
struct TextMarkup {
  TextMarkup(std::string_view markup, const TextFormat& format);

  std::string text;
  std::vector<TextRun> runs;
};

}  // namespace rt
