#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace rt {

enum class TextAlign : uint8_t { Left, Center, Right, Justify };

// How letters look. What isn't set stays as it is or, when a format is read from a text that mixes two, wasn't the same
// everywhere.
//
// The font is the name of a registered one (`runtime/stage/Fonts.h`) or else a family of the device; an empty name is
// the device's own choice. Letters that a font lacks come from another.
struct TextFormat {
  std::optional<std::string> font = {};
  std::optional<double> size = {};     // pixels
  std::optional<uint32_t> color = {};  // 0xRRGGBB
  std::optional<bool> bold = {};
  std::optional<bool> italic = {};
  std::optional<bool> underline = {};
  // Of whole paragraphs.
  std::optional<TextAlign> align = {};
  std::optional<double> leftMargin = {};
  std::optional<double> rightMargin = {};
  std::optional<double> leading = {};  // more room between lines

  // The set fields of the other one replace this one's.
  void apply(const TextFormat& other);
  // Leaves only what both agree on.
  void intersect(const TextFormat& other);
  bool operator==(const TextFormat&) const = default;
};

}  // namespace rt
