#pragma once

#include <filesystem>

namespace baker {

// Paints the digits of the load screen's amounts, with an XML description of where each one lies.
void bakeDigitFont(double density, const std::filesystem::path& picture, const std::filesystem::path& description);

}  // namespace baker
