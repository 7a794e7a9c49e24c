#pragma once

#include <string>
#include <vector>

#include "runtime/Loop.h"
#include "runtime/stage/Container.h"

namespace poker {

class LoaderText;

// Shows one piece of advice after the other, each once before any comes again. The texts are one dictionary text, with
// "|" between them.
class LoadScreenTips : public rt::Container {
  RT_CLASS(LoadScreenTips, rt::Container)
 public:
  static constexpr double DELAY = 5000;  // milliseconds for each

  LoadScreenTips(std::string locale, int width) : locale_(std::move(locale)), tipsWidth_(width) {}

  // They only change while they are seen.
  void setVisible(bool value);

 private:
  void assemble() override;
  void start();
  void stop();
  void showNext();

  std::string locale_;
  int tipsWidth_;
  rt::Ref<LoaderText> text_;
  std::vector<std::string> tips_;
  std::vector<std::string> left_;  // of this round
  rt::Alarm next_;
};

}  // namespace poker
