#include "poker/mobile/table/scene/PauseTimeLabel.h"

#include <algorithm>

#include "runtime/Loop.h"
#include "ui/core/ZeltoUI.h"

namespace poker {

void PauseTimeLabel::assemble() {
  Label::assemble();
  stop();
}

void PauseTimeLabel::start(int32_t seconds) {
  end_ = rt::Loop::get().now() + seconds * int64_t{1000};
  shown_ = -1;
  setVisible(true);
}

void PauseTimeLabel::preRender(int time) {
  Label::preRender(time);
  if (!visible()) return;
  ui::ZeltoUI::wake();
  const auto left = static_cast<int32_t>(std::max<int64_t>(0, end_ - time) / 1000);
  if (left == std::exchange(shown_, left)) return;
  const std::string seconds = std::to_string(left % 60);
  setText(std::to_string(left / 60) + (seconds.size() < 2 ? ":0" : ":") + seconds);
}

}  // namespace poker
