#pragma once

#include "poker/mobile/resources/Sounds.h"
#include "ui/core/SoundManager.h"
#include "ui/core/ZeltoUI.h"

namespace poker {

inline void playSound(std::string_view sound, bool stopPrevious = false) {
  ui::ZeltoUI::instance->soundManager()->playSound(sound, stopPrevious);
}

}  // namespace poker
