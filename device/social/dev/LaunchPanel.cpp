#include "device/social/dev/LaunchPanel.h"

#include <algorithm>

#include "core/shared/SharedInstance.h"
#include "runtime/stage/Shape.h"
#include "runtime/stage/Stage.h"
#include "runtime/stage/TouchEvent.h"

namespace device {

namespace {

constexpr double BUTTON_WIDTH = 250;
constexpr double BUTTON_HEIGHT = 75;
constexpr double INPUT_WIDTH = 200;
constexpr double INPUT_HEIGHT = 45;

rt::Ref<core::SharedInstance> store() { return rt::make<core::SharedInstance>("tvlm.last_installation", "/"); }

}  // namespace

void LaunchPanel::assemble() { listen(ADDED_TO_STAGE, this, &LaunchPanel::build); }

void LaunchPanel::build() {
  double width = std::max(stage()->stageWidth(), stage()->stageHeight());
  double height = std::min(stage()->stageWidth(), stage()->stageHeight());
  auto ground = rt::make<rt::Shape>();
  ground->rectangle({0, 0, width, height}, 0xFF000000);
  addChild(ground);
  devLeft_ = width - BUTTON_WIDTH;
  addBox("Start production", (width - BUTTON_WIDTH) / 2, (height - BUTTON_HEIGHT) / 2, BUTTON_WIDTH, BUTTON_HEIGHT, 32)
      ->listen(rt::TouchEvent::TAP, this, &LaunchPanel::startProduction);
  addBox("Start Dev", devLeft_, 0, BUTTON_WIDTH, BUTTON_HEIGHT, 32)
      ->listen(rt::TouchEvent::TAP, this, &LaunchPanel::startDev);
  stage()->listen(rt::KeyEvent::UP, this, &LaunchPanel::onKeyUp);
}

rt::Ref<rt::TextField> LaunchPanel::addBox(const std::string& text, double x, double y, double width, double height,
                                           double size) {
  auto ground = rt::make<rt::Shape>();
  ground->rectangle({x, y, width, height}, 0xFFFFFFFF);
  addChild(ground);
  auto box = rt::make<rt::TextField>();
  box->setSelectable(false);
  box->setDefaultTextFormat({.size = size, .color = 0, .align = rt::TextAlign::Center});
  box->setText(text);
  box->move(x, y);
  box->setWidth(width);
  box->setHeight(height);
  addChild(box);
  return box;
}

void LaunchPanel::startDev() {
  if (!input_) {
    std::string last = rt::fromValue<std::string>(store()->data()["installation"]);
    input_ = addBox(last.empty() ? "mobile" : last, devLeft_ - INPUT_WIDTH, 0, INPUT_WIDTH, INPUT_HEIGHT, 18);
    input_->setEditable(true);
    stage()->setFocus(input_.get());
    return;
  }
  dev_ = true;
  installation_ = input_->text();
  auto last = store();
  last->data().set("installation", installation_);
  last->flush();
  finish();
}

void LaunchPanel::onKeyUp(rt::KeyEvent& event) {
  if (event.key.code == rt::Key::ENTER) startDev();
}

void LaunchPanel::finish() {
  stage()->unlisten(rt::KeyEvent::UP, this, &LaunchPanel::onKeyUp);
  dispatch(SELECT);
}

}  // namespace device
