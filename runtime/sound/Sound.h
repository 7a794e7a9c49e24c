#pragma once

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

  Ref<Sound> sound_;  // while it plays
  double volume_ = 1;
  int voice_ = -1;  // of the mixer
};

// An MP3 file. It is decoded on another thread when somebody plays it for the first time: most sounds of a run are
// never heard, and decoded they are ten times as large.
class Sound : public Object {
  RT_CLASS(Sound, Object)
 public:
  explicit Sound(std::string file);
  ~Sound() override;

  // Plays once and then `loops` times more. Null when 32 sounds play already.
  Ref<SoundChannel> play(int loops = 0, double volume = 1);

 private:
  struct Samples;

  std::string file_;
  std::unique_ptr<Samples> samples_;
};

}  // namespace rt
