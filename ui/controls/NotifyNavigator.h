#pragma once

#include <string>
#include <vector>

#include "ui/controls/Popup.h"

namespace ui {

// A toast. Its `close` may take its time, and is called again until the toast is gone.
class Notify : public Popup {
  RT_CLASS(Notify, Popup)
 public:
  virtual int32_t startTime() const = 0;  // when it first reached the stage, ms of the frames' clock
  virtual int32_t lifeTime() const = 0;   // ms
  // The room that it takes among the others, in pixels; 0 while it isn't known.
  virtual int32_t stackHeight() const { return height(); }
};

// The layer of the scene for short messages. They slide in at the top, the newest first, push the older ones down and
// close when their time is over. What finds no room waits; the newest comes up first. While they move they stop
// touches, which may be meant for what lay there before.
class NotifyNavigator : public Group {
  RT_CLASS(NotifyNavigator, Group)
 public:
  // Plays the sound when the toast appears. False where it has to wait.
  bool showNotify(const rt::Ref<Notify>& toast, std::string_view sound = {});
  void closeAll();  // but those that wait
  void clear();     // takes all away at once, also those that wait

  // How many are shown at once, where that is less than the stage has room for; 0 for no such limit.
  int32_t maxVisual() const { return maxVisual_; }
  void setMaxVisual(int32_t count);

  void render(int time) override;
  using Resting = NotifyNavigator;

 protected:
  void assemble() override;

 private:
  struct Shown {
    rt::Ref<Notify> toast;
    rt::Ref<Tween> slide;
    bool isPlaced = false;
  };
  struct Waiting {
    rt::Ref<Notify> toast;
    std::string sound;
  };
  int32_t maxVisualTotal() const;
  void dequeue(int32_t count);
  void placeToasts();
  void onClosePopup(rt::Event& event);
  void ignore(Notify& toast);

  std::vector<Shown> visualNotifies_;  // the oldest first
  std::vector<Waiting> queue_;
  int32_t maxVisualInternal_ = 0;  // what the stage has room for
  int32_t maxVisual_ = 0;
  bool tweensInvalid_ = false;
};

}  // namespace ui
