#include "runtime/sound/Sound.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <dlfcn.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <cmath>
#include <mutex>

#include "runtime/Loop.h"

namespace rt {

namespace {

// Where a machine has no sound card, the system's sound library would tell the player so in a dozen lines of its own.
void keepQuiet(const char* /*file*/, int /*line*/, const char* /*function*/, int /*error*/, const char* /*format*/, ...) {}
void quietSystemSound() {
  using SetHandler = int (*)(decltype(&keepQuiet));
  const auto setHandler = reinterpret_cast<SetHandler>(dlsym(RTLD_DEFAULT, "snd_lib_error_set_handler"));
  if (setHandler) setHandler(keepQuiet);
}

}  // namespace

// The open sound device and what plays on it.
class Mixer {
 public:
  static constexpr int VOICES = 32;

  // Opened by the first sound; null where even silence can't be had.
  static Mixer* get() {
    static auto* mixer = new Mixer;
    return mixer->isOpen_ ? mixer : nullptr;
  }

  bool play(const Ref<SoundChannel>& channel, Mix_Chunk* chunk, int loops) {
    auto free = std::ranges::find(playing_, nullptr, &Ref<SoundChannel>::get);
    if (free == playing_.end()) return false;
    int voice = static_cast<int>(free - playing_.begin());
    ++serials()[static_cast<size_t>(voice)];
    Mix_Volume(voice, level(channel->volume_));
    if (Mix_PlayChannel(voice, chunk, loops) < 0) return false;
    *free = channel;
    channel->voice_ = voice;
    return true;
  }
  static void setVolume(int voice, double volume) { Mix_Volume(voice, level(volume)); }
  void stop(int voice) {
    Ref<SoundChannel> channel = take(voice);
    Mix_HaltChannel(voice);
    channel->sound_ = nullptr;
  }

 private:
  using Serials = std::array<std::atomic<uint32_t>, VOICES>;

  Mixer() {
    quietSystemSound();
    // Without a device the dummy driver lets the time of each sound pass.
    bool hasDriver = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && open();
    isOpen_ = hasDriver || (SDL_AudioInit("dummy") == 0 && open());
    if (!isOpen_) return;
    Mix_Init(MIX_INIT_MP3 | MIX_INIT_OGG);
    Mix_AllocateChannels(VOICES);
    Mix_ChannelFinished([](int voice) {
      // On the device's thread, or inside `stop`. Meanwhile the voice may have begun another sound.
      uint32_t serial = serials()[static_cast<size_t>(voice)];
      Loop::get().post([voice, serial] {
        if (serials()[static_cast<size_t>(voice)] == serial) get()->finished(voice);
      });
    });
  }
  static bool open() { return Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 1024) == 0; }
  static int level(double volume) {
    return static_cast<int>(std::lround(std::clamp(volume, 0.0, 1.0) * MIX_MAX_VOLUME));
  }
  static Serials& serials() {
    static auto* serials = new Serials{};
    return *serials;
  }

  Ref<SoundChannel> take(int voice) {
    Ref<SoundChannel> channel = std::exchange(playing_[static_cast<size_t>(voice)], nullptr);
    if (channel) channel->voice_ = -1;
    return channel;
  }
  void finished(int voice) {
    Ref<SoundChannel> channel = take(voice);
    if (!channel) return;
    channel->sound_ = nullptr;
    channel->dispatch(SoundChannel::SOUND_COMPLETE);
  }

  std::array<Ref<SoundChannel>, VOICES> playing_;
  bool isOpen_ = false;
};

struct Sound::Samples {
  explicit Samples(Mix_Chunk* decoded) : chunk(decoded) {}
  ~Samples() { Mix_FreeChunk(chunk); }
  Samples(const Samples&) = delete;
  Samples& operator=(const Samples&) = delete;
  Mix_Chunk* chunk;
};

void SoundChannel::setVolume(double value) {
  volume_ = value;
  if (playing()) Mixer::setVolume(voice_, value);
}

void SoundChannel::stop() {
  if (playing()) Mixer::get()->stop(voice_);
}

void Sound::decode(std::string bytes, std::function<void(const Ref<Sound>&)> done) {
  auto samples = std::make_shared<std::shared_ptr<Samples>>();
  bool canPlay = Mixer::get() != nullptr;
  auto work = [bytes = std::move(bytes), samples, canPlay] {
    static std::mutex oneByOne;  // the decoders share state
    std::lock_guard lock(oneByOne);
    if (!canPlay) return;
    SDL_RWops* source = SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size()));
    if (Mix_Chunk* chunk = source ? Mix_LoadWAV_RW(source, 1) : nullptr) *samples = std::make_shared<Samples>(chunk);
  };
  Loop::get().background(std::move(work), [samples, done = std::move(done)] {
    done(*samples ? make<Sound>(std::move(*samples)) : nullptr);
  });
}

Ref<SoundChannel> Sound::play(int loops, double volume) const {
  auto channel = make<SoundChannel>();
  channel->volume_ = volume;
  channel->sound_ = Ref(this);
  return Mixer::get()->play(channel, samples_->chunk, loops) ? channel : nullptr;
}

double Sound::length() const {
  int frequency = 0;
  int channels = 0;
  Uint16 format = 0;
  Mix_QuerySpec(&frequency, &format, &channels);
  double second = static_cast<double>(frequency) * channels * (SDL_AUDIO_BITSIZE(format) / 8);
  return second > 0 ? samples_->chunk->alen / second * 1000 : 0;
}

}  // namespace rt
