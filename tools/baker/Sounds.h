#pragma once

#include <filesystem>

namespace baker {

// Plays every sound of the score and writes one MP3 file each.
void bakeSounds(const std::filesystem::path& score, const std::filesystem::path& folder);

}  // namespace baker
