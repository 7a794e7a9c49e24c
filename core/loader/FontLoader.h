#pragma once

#include "core/loader/UniLoader.h"

namespace core {

// Loads a font file of the static host in the variant of the player's language and registers it under its name.
class FontLoader : public UniLoader {
  RT_CLASS(FontLoader, UniLoader)
 public:
  static constexpr const char* FONT_EXTENSION = "ttf";

  explicit FontLoader(rt::Value source = {}, rt::Value query = {}, int severity = SEVERITY_NORMAL);
  void setRequest(const rt::Value& source, const rt::Value& query = {}, const rt::Value& attributes = {}) override;

  // The fonts of one language serve another one too.
  static void fontMapping(const std::string& language, const std::string& fontLanguage);

 protected:
  void assemble() override;

 private:
  void onFontLoaded();

  std::string fontName_;
};

}  // namespace core
