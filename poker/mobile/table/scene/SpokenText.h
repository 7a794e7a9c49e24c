#pragma once

#include <string>

#include "ui/text/Label.h"

namespace poker {

// Shows what somebody says, as markup, in a few lines of a width in dp. A longer text ends in dots.
void showSpoken(ui::Label& label, const std::string& text, int32_t width, int32_t lines);

}  // namespace poker
