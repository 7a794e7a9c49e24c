#pragma once

#include <string>

#include "ui/text/Label.h"

namespace poker {

// Shows markup in at most `lines` lines of `width` dp. Longer text is truncated, with an ellipsis unless it is
// right-to-left.
void showSpoken(ui::Label& label, const std::string& text, int32_t width, int32_t lines);

}  // namespace poker
