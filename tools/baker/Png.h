#pragma once

#include <cstdint>
#include <string>

namespace baker {

// The file of pixels of four bytes: red, green, blue and alpha, not multiplied by it. The rows aren't filtered: letters
// and drawn pictures pack as well without, and the client opens them in half the time.
std::string encodePng(int width, int height, const uint8_t* pixels);

}  // namespace baker
