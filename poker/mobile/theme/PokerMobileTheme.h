#pragma once

#include <cstdint>
#include <string_view>

namespace ui {
struct NativeTextFormat;
class ZeltoTextFormat;
}  // namespace ui

namespace poker {

struct ButtonLook;

// How everything in the game looks. The table of looks is in the source file; `Looks.h` tells how folders with controls
// of their own add theirs.
struct PokerMobileTheme {
  PokerMobileTheme() = delete;

  // Registers all looks. Called for each client before its first screen, once `I::assets` is there.
  static void install();

  // How a `Button` of that name looks, for other classes that share it. Throws where there is none.
  static const ButtonLook& buttonLook(std::string_view name);

  static constexpr int32_t DOWN_OFFSET_Y = 1;  // dp by which the content of a button goes down with it

  // For the text fields of the device.
  static ui::NativeTextFormat textFormatFactory(const ui::ZeltoTextFormat& format);
};

}  // namespace poker
