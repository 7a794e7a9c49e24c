#pragma once

#include <functional>
#include <memory>
#include <string>

#include "runtime/Event.h"

// Sounds and their playbacks. Where the machine has no sound device they play just as long, silently.
namespace rt {

class Sound;

// One playback. It goes on when its handle is dropped.
class SoundChannel : public EventDispatcher {
  RT_CLASS(SoundChannel, EventDispatcher)
 public:
  static constexpr const char* SOUND_COMPLETE = "soundComplete";  // played to its end, not stopped

  double volume() const { return volume_; }
  void setVolume(double value);  // 0 to 1
  void stop();
  bool playing() const { return voice_ >= 0; }

 private:
  friend class Sound;
  friend class Mixer;

  Ref<const Sound> sound_;  // while it plays
  double volume_ = 1;
  int voice_ = -1;  // of the mixer
};

// An MP3, Ogg or WAV sound, told by its content.
class Sound : public Object {
  RT_CLASS(Sound, Object)
 public:
  // Decodes on another thread; `done` follows in a later turn, with null where the bytes are no sound.
  static void decode(std::string bytes, std::function<void(const Ref<Sound>&)> done);

  // Plays once and then `loops` times more. Null when 32 sounds play already.
  Ref<SoundChannel> play(int loops = 0, double volume = 1) const;
  double length() const;  // milliseconds

 private:
  struct Samples;
  template <class T, class... Arguments>
  friend auto make(Arguments&&... arguments);
  explicit Sound(std::shared_ptr<Samples> samples) : samples_(std::move(samples)) {}

  std::shared_ptr<Samples> samples_;
};

}  // namespace rt
