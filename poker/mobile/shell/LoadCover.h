#pragma once

#include "core/utils/Bag.h"
#include "poker/mobile/shell/loading/LoadScreen.h"

namespace poker {

// Puts the load screen over everything and takes it away again. While it is there the GPU layer rests, all touches are
// the load screen's, and the device stays awake.
class LoadCover : public rt::Object {
  RT_CLASS(LoadCover, rt::Object)
 public:
  explicit LoadCover(rt::Container& root) : root_(root) {}

  void add(const rt::Ref<LoadScreen>& screen);
  void remove();  // the game moves at once; the load screen goes half a second later
  void destroy() { stopKeeping(); }

 private:
  static void setGameActive(bool active);
  void keepAwake();
  void renewAwake();
  void stopKeeping() { awake_.empty(); }
  void keepTouch(rt::TouchEvent& event);
  void finish();

  rt::Container& root_;  // owns this object
  rt::Ref<LoadScreen> screen_;
  core::Bag awake_;  // while it keeps the device so
  rt::Alarm removal_;
  core::Bag touches_;  // until it has gone
};

}  // namespace poker
