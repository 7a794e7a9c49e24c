#pragma once

#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <stdexcept>
#include <string>
#include <string_view>

// Writes a file beside the old one, which it then replaces at once: somebody may play with what lies there, and builds
// of both kinds bake into one folder.
inline void replaceFile(const std::filesystem::path& file, std::string_view content) {
  std::filesystem::path beside = file;
  beside += "." + std::to_string(getpid());
  std::ofstream out(beside, std::ios::binary);
  out.write(content.data(), static_cast<std::streamsize>(content.size()));
  if (!out.flush()) throw std::runtime_error("can't write " + file.string());
  std::filesystem::rename(beside, file);
}
