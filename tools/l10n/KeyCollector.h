#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

// A dictionary key that stands in the code, with what the code says about it.
struct UsedKey {
  std::string key;
  std::string dictionary;        // empty where any may hold it
  std::optional<int> arguments;  // unknown where the key is only marked
  std::string place;             // file and line
};

// Finds the literals in calls such as `getLocale("lobby.play", name)`, in the trees of screens (`.text("lobby.play")`),
// and those marked `textKey("lobby.play")`.
std::vector<UsedKey> collectKeys(const std::filesystem::path& folder);
