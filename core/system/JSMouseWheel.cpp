#include "core/system/JSMouseWheel.h"

#include <algorithm>

#include "core/display/utils/DisplayObjectUtils.h"
#include "core/event/ISecureDispatcher.h"
#include "core/social/base/IHostPage.h"
#include "core/utils/Console.h"
#include "runtime/stage/TouchEvent.h"
#include "runtime/stage/WheelEvent.h"

using rt::DisplayObject;
using rt::TouchEvent;
using social::IHostPage;

namespace core {

namespace {

constexpr const char* SCROLL = "scrollMe";
constexpr const char* LEAVE = "mouseLeave";

rt::Ref<JSMouseWheel>& wheelRelay() {
  static auto* relay = new rt::Ref<JSMouseWheel>;
  return *relay;
}

bool isSecure(const DisplayObject* object) { return dynamic_cast<const ISecureDispatcher*>(object); }

}  // namespace

void JSMouseWheel::init(rt::Container* root) {
  deinit();
  if (IHostPage::current && root && root->stage()) wheelRelay() = rt::make<JSMouseWheel>(root);
}

void JSMouseWheel::deinit() {
  if (const rt::Ref<JSMouseWheel> relay = std::exchange(wheelRelay(), nullptr)) relay->stop();
}

void JSMouseWheel::assemble() {
  stage_->listen(TouchEvent::MOVE, this, &JSMouseWheel::onMouse);
  IHostPage::current->addCallback(SCROLL, rt::function([this](rt::Arguments arguments) {
                                    return scrollMe(arguments.empty() ? 0 : arguments[0].toNumber());
                                  }));
  IHostPage::current->addCallback(LEAVE,
                                  rt::function([this](rt::Arguments arguments) { return mouseLeave(arguments); }));
}

void JSMouseWheel::stop() {
  stage_->unlisten(TouchEvent::MOVE, this, &JSMouseWheel::onMouse);
  if (!IHostPage::current) return;
  for (const char* name : {SCROLL, LEAVE}) IHostPage::current->addCallback(name, nullptr);
}

void JSMouseWheel::onMouse(TouchEvent& event) {
  mouse_ = {event.stageX, event.stageY};
  if (auto* target = dynamic_cast<DisplayObject*>(event.target()); rootVisual_->contains(target)) mouseTarget_ = target;
}

int JSMouseWheel::scrollMe(double delta) {
  if (!SUPPORT_EXTERNAL || !rootVisual_->stage()) return 0;
  std::vector<DisplayObject*> under = DisplayObjectUtils::getObjectsUnderPoint(*rootVisual_, mouse_);
  std::erase_if(under, [](const DisplayObject* object) {
    const auto* interactive = dynamic_cast<const rt::InteractiveObject*>(object);
    return interactive && !interactive->mouseEnabled();
  });
  if (under.empty()) return 0;
  rt::Ref<DisplayObject> target = mouseTarget_.lock();
  if (const auto* around = dynamic_cast<rt::Container*>(target.get()); around && isSecure(around)) {
    const auto inside = std::find_if(under.rbegin(), under.rend(), [around](const DisplayObject* object) {
      return !isSecure(object) && around->contains(object);
    });
    target = inside == under.rend() ? nullptr : *inside;
  }
  if (target) {
    target->dispatch<rt::WheelEvent>(rt::WheelEvent::MOUSE_WHEEL, target->stageToLocal(mouse_),
                                     static_cast<int>(rt::Value(delta).toInt()));
  }
  return 1;
}

int JSMouseWheel::mouseLeave(rt::Arguments arguments) {
  if (!SUPPORT_EXTERNAL) return 0;
  if (!arguments.empty()) {
    log("JSMouseWheel.mouseLeave() arguments:");
    for (size_t i = 0; i < arguments.size(); ++i) log("argument #" + std::to_string(i) + ":", arguments[i]);
    Console::catchError("    !!!!!  ACHTUNG !!!!!!!!   JSMouseWheel.mouseLeave() got more than 0 arguments!");
  }
  const rt::Point at = beyondEdge();
  rootVisual_->dispatch<TouchEvent>(TouchEvent::LEAVE, 0, at.x, at.y, false);
  rootVisual_->dispatch<TouchEvent>(TouchEvent::END, 0, at.x, at.y);
  mouseTarget_ = nullptr;
  return 1;
}

// A point off the stage, so that a held button isn't clicked, but close to it, so that the move isn't a swipe.
rt::Point JSMouseWheel::beyondEdge() const {
  const double width = stage_->stageWidth();
  const double height = stage_->stageHeight();
  const bool isRight = mouse_.x > width / 2;
  const bool isLow = mouse_.y > height / 2;
  if ((isRight ? width - mouse_.x : mouse_.x) < (isLow ? height - mouse_.y : mouse_.y)) {
    return {isRight ? width : -1, mouse_.y};
  }
  return {mouse_.x, isLow ? height : -1};
}

}  // namespace core
