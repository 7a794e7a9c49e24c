#pragma once

#include <cstdint>
#include <filesystem>

namespace baker {

// Writes pixels of four bytes: red, green, blue and alpha, not multiplied by it. The rows aren't filtered: letters and
// drawn pictures pack as well without, and the client opens them in half the time.
void writePng(const std::filesystem::path& file, int width, int height, const uint8_t* pixels);

}  // namespace baker
