#pragma once

#include <string>

namespace poker {

// The run's own log, in the documents of the device: "tvl/tvl-24-12-2026/tvl-TIME.txt".
struct MobileLogger {
  MobileLogger() = delete;

  // Adds the text to this run's file, or to another one beside it, and gives its path. Throws where it can't be
  // written.
  enum class Mode : uint8_t { Append, Replace };
  static std::string save(const std::string& text, const std::string& suffix = {}, Mode mode = Mode::Append);

  // A line of the console. Only development builds keep it.
  static void log(const std::string& line);
};

}  // namespace poker
