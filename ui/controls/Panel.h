#pragma once

#include <algorithm>
#include <vector>

#include "runtime/Loop.h"
#include "ui/core/IAsync.h"
#include "ui/scene/GroupProxy.h"

namespace ui {

// A frame with a header on top, content, and a footer below. What is added to the panel is content; the background lies
// behind all three.
//
// It can hide its content behind one loading animation until the pictures in it are there.
class Panel : public GroupProxy {
  RT_CLASS(Panel, GroupProxy)
 public:
  // Makes the application's loading animation.
  static inline rt::Ref<Node> (*loadingClipFactory)() = nullptr;

  Panel() : GroupProxy(rt::make<Group>()) {}

  // Set before the panel first reaches the stage.
  rt::Ref<Node> header;
  rt::Ref<Node> footer;

  // Hides the content while `loader` is in progress, and until all others are done as well. The panel forgets its
  // loaders when it leaves the stage.
  void waitForImage(IAsync& loader);
  bool isLoading() const { return std::ranges::any_of(loaders_, &Loader::inProgress); }
  void stopWaiting();  // shows the content now; what is still missing comes later

  void dispose() override;

 protected:
  void assemble() override;
  void initialize() override;
  void onAddToStage() override;
  void onRemoveFromStage() override;
  rt::Ref<LayoutBase> getLayout() override;

 private:
  struct Loader {
    IAsync* loader;
    rt::Weak<rt::EventDispatcher> source;  // lives as long as the loader
    bool inProgress() const { return source && loader->inProgress(); }
  };
  void forgetLoaders();
  void handler_loadingChanged();
  void updateLoading();
  void showLoading();
  void hideLoading();

  rt::Ref<Group> contentGroup_;  // the content, and the loading animation above it
  std::vector<Loader> loaders_;
  rt::Ref<Node> loadingClip_;
  rt::Alarm hideLoadingDelay_;
};

}  // namespace ui
