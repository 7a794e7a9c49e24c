#include "tools/gallery/Windows.h"

#include <cmath>

#include "runtime/Loop.h"
#include "tools/gallery/Theme.h"
#include "ui/controls/Button.h"
#include "ui/core/ZeltoUI.h"
#include "ui/scene/Scene.h"
#include "ui/scene/VerticalLayout.h"

namespace gallery {

using namespace ui;

void setUpLayers() {
  PopupNavigator::darkRegion = [] { return icon("shade")->texture(); };
  Panel::loadingClipFactory = [] { return rt::Ref<Node>(rt::make<LoadingClip>()); };
  ZeltoUI::instance->scene()->lockScreen()->setReconnectViewClass(&ReconnectView::classOf());
}

void Dialog::assemble() {
  Popup::assemble();
  showDarkModal = true;
  setBackgroundSkin(skin("window"));
  setWidthDp(widthDp_);
  rt::Ref<Header> bar = ui<Header>({.height = 48, .padding = 7});
  bar->setTitleTextFormat(rt::make<ZeltoTextFormat>("helveticaNeue_15_bold", PALE));
  bar->setTitle(title_);
  bar->addRightItem(ui<Button>({.width = 34}).text("×").click(this, &Dialog::onCloseButtonClick));
  header = bar;
  setLayout(rt::make<VerticalLayout>());
  setHorizontalAlign(Align::Center);
  setVerticalGapDp(12);
  setPaddingDp(16);
  setPaddingTopDp(4);
}

void Bubble::assemble() {
  Popup::assemble();
  setBackgroundSkin(skin("bubble"));
  setPaddingDp(10);
  add({text({}, words_)});
}

// ---- Toasts

void Toast::assemble() {
  Notify::assemble();
  setTouchable(true);
  setBackgroundSkin(skin("toast"));
  setWidthDp(300);
  setHeightDp(52);
  add({text({.centerX = 0, .centerY = -6}, words_)});
}

void Toast::onAddToStage() {
  Notify::onAddToStage();
  startTime_ = static_cast<int32_t>(rt::Loop::get().now());
}

void Toast::close() {
  if (!closing()) {
    closeWithAnimation();
  } else if (alpha() == 0) {
    Notify::close();
  }
}

// ---- Waiting

void LoadingClip::assemble() {
  HGroup::assemble();
  setGapDp(6);
  for (int i = 0; i < 3; ++i) addChild(icon("dot"));
}

void LoadingClip::preRender(int time) {
  for (size_t i = 0; i < children().size(); ++i) {
    children()[i]->setAlpha(0.6 + 0.4 * std::sin(time / 160.0 - static_cast<double>(i)));
  }
}

void ReconnectView::assemble() {
  Group::assemble();
  place({.wide = 100, .high = 100});
  setTouchable(true);
  setBackgroundSkin(skin("shade"));
  rt::Ref<Group> window = ui<Group>({.centerX = 0, .centerY = 0, .width = 300, .height = 100});
  window->setBackgroundSkin(skin("window"));
  window->add({
      text({.centerX = 0, .centerY = -14}, "The connection is coming back", PALE, "helveticaNeue_15_bold"),
      ui<LoadingClip>({.centerX = 0, .centerY = 18}),
  });
  addChild(window);
}

void ReconnectView::close(std::function<void()> closed) {
  fade_ = rt::make<Tween>(this, "alpha", alpha(), 0, 250, 0, nullptr, Completion(std::move(closed)));
  fade_->start();
}

void ReconnectView::preRender(int time) {
  Group::preRender(time);
  if (fade_) fade_->render(time);
}

}  // namespace gallery
