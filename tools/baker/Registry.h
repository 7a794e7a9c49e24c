#pragma once

#include <filesystem>
#include <vector>

#include "tools/baker/Manifest.h"

namespace baker {

// Writes the list of textures that the client's registry is made from: one line each, with its type, its name and its
// slicing rectangles at the five densities.
void writeRegistry(const std::vector<Texture>& textures, const std::filesystem::path& file);

}  // namespace baker
