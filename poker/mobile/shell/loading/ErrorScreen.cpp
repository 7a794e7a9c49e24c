#include "poker/mobile/shell/loading/ErrorScreen.h"

#include <algorithm>

#include "poker/mobile/shell/loading/PokerDensityDetector.h"
#include "runtime/stage/Shape.h"
#include "runtime/stage/TextField.h"
#include "runtime/stage/TouchEvent.h"

namespace poker {

void ErrorScreen::assemble() {
  Container::assemble();
  text_ = rt::make<rt::TextField>();
  text_->setDefaultTextFormat({.size = 18, .color = 0xFFFFFF, .align = rt::TextAlign::Center});
  text_->setMultiline(true);
  text_->setWordWrap(true);
  text_->setAutoSize(rt::AutoSize::Left);
  text_->setWidth(screenWidth_);
  addChild(text_);
}

void ErrorScreen::addError(const std::string& text) {
  errors_.push_back(text);
  if (errors_.size() == 2) {
    addButton(0, &ErrorScreen::showPrevious);
    addButton(screenWidth_ - nativePixels(50), &ErrorScreen::showNext);
  }
  showNext();
}

const std::string& ErrorScreen::shown() const { return text_->text(); }

void ErrorScreen::addButton(double x, void (ErrorScreen::*onTap)()) {
  const double size = nativePixels(50);
  const auto square = rt::make<rt::Shape>();
  square->rectangle({0, 0, size, size}, 0xFFFFFFFF);
  const auto button = rt::make<rt::Container>();
  button->addChild(square);
  button->move(x, screenHeight_ - size);
  button->listen(rt::TouchEvent::TAP, this, onTap);
  addChild(button);
}

void ErrorScreen::show(int step) {
  index_ = std::clamp(index_ + step, 0, static_cast<int>(errors_.size()) - 1);
  text_->setText(errors_[static_cast<size_t>(index_)]);
  if (text_->height() < screenHeight_) text_->setY((screenHeight_ - text_->height()) / 2);
}

}  // namespace poker
