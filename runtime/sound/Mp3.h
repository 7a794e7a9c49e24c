#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

namespace rt {

// What the mixer plays: so many pairs of samples a second, the left one first.
constexpr int SAMPLE_RATE = 44100;

// Decodes an MP3 file, on any thread. Nothing where it is none.
std::vector<int16_t> readMp3(std::string_view file);

}  // namespace rt
