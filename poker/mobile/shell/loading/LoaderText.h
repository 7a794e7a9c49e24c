#pragma once

#include "runtime/stage/TextField.h"

namespace poker {

// A text of the load screens, white where nothing else is said. It is as large as its words, until it is wrapped, and
// lets touches through.
class LoaderText : public rt::TextField {
  RT_CLASS(LoaderText, rt::TextField)
 public:
  static constexpr uint32_t WHITE = 0xFFFFFF;
  static constexpr uint32_t GREY = 0xD8D6C8;

  struct Look {
    double size = 12;  // dp
    uint32_t color = WHITE;
    bool isBold = false;
    rt::TextAlign align = rt::TextAlign::Left;
  };
  // The locale counts while no dictionaries are known.
  explicit LoaderText(const Look& look, std::string locale = {}) : look_(look), locale_(std::move(locale)) {}
  LoaderText() {}

  // The language that load screens are shown in.
  static std::string language(const std::string& locale = {});
  static rt::TextFormat format(const Look& look, const std::string& language);

  // Breaks the lines at that width and keeps it.
  void wrap(double width);
  // Makes the lines about as long as each other, in the middle of the width.
  void balance(double left, double width);
  // Makes the letters smaller where the text is wider than that.
  void fit(double width);

 private:
  void assemble() override;

  Look look_;
  std::string locale_;
};

}  // namespace poker
