#pragma once

#include "poker/mobile/controls/callouts/TextCallout.h"

namespace poker {

// How the callouts of gestures look: golden where letting go now would do it, grey where it wouldn't.
struct CalloutLook {
  CalloutLook() = delete;

  static void dress(TextCallout& callout, bool disabled, int32_t side);
  static int32_t offset(bool disabled) { return disabled ? 8 : 5; }  // dp from the edge of the screen

  // Of golden ones, which some languages need darker or larger.
  static rt::Ref<ui::ZeltoTextFormat> format();
  static rt::Ref<ui::ZeltoTextFormat> tallFormat();
};

}  // namespace poker
