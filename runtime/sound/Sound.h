#pragma once

#include <functional>
#include <memory>
#include <string>

#include "runtime/Event.h"
#include "runtime/Loop.h"

namespace rt {

// One playback of a sound. It plays on when its handle is dropped.
class SoundChannel : public EventDispatcher {
  RT_CLASS(SoundChannel, EventDispatcher)
 public:
  static constexpr const char* SOUND_COMPLETE = "soundComplete";  // played to its end, not stopped

  double volume() const { return volume_; }
  void setVolume(double value);  // 0 to 1
  void stop();
  bool playing() const { return playing_; }

 private:
  friend class Sound;
  void finish();

  double volume_ = 1;
  int voice_ = -1;  // of the mixer; none on a device that makes no sound
  Loop::TimerId end_ = 0;
  bool playing_ = false;
};

// A decoded sound: MP3, Ogg or WAV, told by its content. Where the machine has no sound device it plays just as long,
// silently.
class Sound : public Object {
  RT_CLASS(Sound, Object)
 public:
  // Decodes on another thread; `done` follows in a later turn, with null where the bytes are no sound.
  static void decode(std::string bytes, std::function<void(const Ref<Sound>&)> done);

  // Plays once and then `loops` times more. Null when too many sounds play already.
  Ref<SoundChannel> play(int loops = 0, double volume = 1) const;
  double length() const;  // milliseconds

 private:
  struct Samples;
  template <class T, class... A>
  friend auto make(A&&... arguments);
  explicit Sound(std::shared_ptr<Samples> samples) : samples_(std::move(samples)) {}

  std::shared_ptr<Samples> samples_;
};

}  // namespace rt
