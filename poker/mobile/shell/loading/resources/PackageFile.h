#pragma once

#include "core/loader/UniLoader.h"

namespace poker {

// "1.5x/": where the pictures of a density lie.
std::string densityFolder(double density);

// A load of a file that came with the program; the network is never asked for it. The format is that of the loader's
// attribute "dataFormat"; pictures are decoded whatever it says.
rt::Ref<core::UniLoader> packageFile(const std::string& path, const char* format = core::UniLoader::TEXT);

}  // namespace poker
