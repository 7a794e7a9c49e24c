#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace poker {

// The fonts that the application carries for texts drawn without the GPU, and the device's fonts that look like them.
struct NativeFonts {
  static constexpr const char* HELVETICA = "zlt_helvetica";
  static constexpr const char* HELVETICA_BOLD = "zlt_helvetica_b";
  static constexpr const char* NOTO_ARABIC = "NotoKufiArabic-Regular";
  static constexpr const char* NOTO_ARABIC_BOLD = "NotoKufiArabic-Bold";
  static constexpr const char* HELVETICA_CONDENSED = "Helvetica Neue Condensed";
  static constexpr const char* HELVETICA_BOLD_CONDENSED = "Helvetica Neue Bold Condensed";
  static constexpr const char* HELVETICA_FAMILY = "HelveticaNeueCyr";

  // A font of the device.
  struct External {
    std::string name;
    std::string family;
    std::string path;  // inside the application's files

    // What the platform's text field wants to be told: the path on Android, the family on iOS, else the name.
    std::string toString() const;
  };
  static const External HELVETICA_EXTERNAL;
  static const External HELVETICA_BOLD_EXTERNAL;

  // From now on text formats find these fonts by their names. Later calls do nothing.
  static void registerAll();

  // The family that stands in for a font while the player types; nothing for fonts that have none.
  static std::optional<std::string> getExternalFamily(std::string_view fontName);
};

}  // namespace poker
