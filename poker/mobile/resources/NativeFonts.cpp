#include "poker/mobile/resources/NativeFonts.h"

#include "core/utils/Console.h"
#include "core/utils/Platform.h"
#include "runtime/files/File.h"
#include "runtime/stage/Fonts.h"

namespace poker {

const NativeFonts::External NativeFonts::HELVETICA_EXTERNAL = {"HelveticaNeueCyr-Roman", HELVETICA_FAMILY,
                                                               "fonts/HelveticaNeueCyr-Roman.ttf"};
const NativeFonts::External NativeFonts::HELVETICA_BOLD_EXTERNAL = {"HelveticaNeueCyr-Bold", HELVETICA_FAMILY,
                                                                    "fonts/HelveticaNeueCyr-Bold.ttf"};

std::string NativeFonts::External::toString() const {
  if (core::Platform::android()) return path;
  if (core::Platform::ios()) return family;
  return name;
}

void NativeFonts::registerAll() {
  static bool isDone = false;
  if (isDone) return;
  isDone = true;
  for (const char* name :
       {HELVETICA, HELVETICA_BOLD, NOTO_ARABIC, NOTO_ARABIC_BOLD, HELVETICA_CONDENSED, HELVETICA_BOLD_CONDENSED}) {
    std::string file = rt::File::package().resolve("fonts").resolve(std::string(name) + ".ttf").path();
    if (!rt::Fonts::add(name, file)) core::Console::log("NativeFonts", "can't read the font", file);
  }
}

std::optional<std::string> NativeFonts::getExternalFamily(std::string_view fontName) {
  if (fontName == HELVETICA || fontName == HELVETICA_BOLD) return "Helvetica Neue";
  return {};
}

}  // namespace poker
