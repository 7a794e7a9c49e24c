#include "runtime/sound/Sound.h"

#include <cstring>

#include "tests/support/Support.h"

using namespace rt;

namespace {

// A tone, 8000 samples of 8 bits a second.
std::string wav(int milliseconds) {
  auto size = static_cast<uint32_t>(milliseconds * 8);
  std::string bytes("RIFF    WAVEfmt \x10\0\0\0\x01\0\x01\0\x40\x1F\0\0\x40\x1F\0\0\x01\0\x08\0data    ", 44);
  uint32_t whole = size + 36;
  std::memcpy(&bytes[4], &whole, 4);
  std::memcpy(&bytes[40], &size, 4);
  for (uint32_t i = 0; i < size; ++i) bytes += i % 16 < 8 ? '\x60' : '\xA0';
  return bytes;
}

Ref<Sound> decode(std::string bytes) {
  Ref<Sound> sound;
  bool isDone = false;
  Sound::decode(std::move(bytes), [&](const Ref<Sound>& decoded) {
    sound = decoded;
    isDone = true;
  });
  EXPECT_FALSE(isDone);
  EXPECT_TRUE(Loop::get().until([&] { return isDone; }));
  return sound;
}

class Ends : public EventDispatcher {
 public:
  void count() { ++ended; }
  int ended = 0;
};

TEST(SoundTest, ReadsEachFormatByItsContent) {
  struct {
    const char* name;
    std::string bytes;
    double length;
  } cases[] = {{"wav", wav(100), 100}, {"mp3", testData("blip.mp3"), 200}, {"ogg", testData("blip.ogg"), 100}};
  for (auto& [name, bytes, length] : cases) {
    Ref<Sound> sound = decode(std::move(bytes));
    ASSERT_TRUE(sound) << name;
    EXPECT_NEAR(sound->length(), length, 100) << name;
  }
  EXPECT_FALSE(decode("no sound at all"));
  EXPECT_FALSE(decode(""));
  EXPECT_FALSE(decode(testData("blip.ogg").substr(0, 60)));
}

TEST(SoundTest, TellsItsEndButNotWhenItIsStopped) {
  Ref<Sound> sound = decode(wav(20));
  auto ends = make<Ends>();
  auto play = [&](int loops) {
    Ref<SoundChannel> channel = sound->play(loops, 0.5);
    channel->listen(SoundChannel::SOUND_COMPLETE, ends.get(), &Ends::count);
    return channel;
  };
  Ref<SoundChannel> stopped = play(1000000);
  Ref<SoundChannel> played = play(1);
  sound = nullptr;  // both play on
  EXPECT_TRUE(Loop::get().until([&] { return !played->playing(); }));
  EXPECT_EQ(ends->ended, 1);
  EXPECT_TRUE(stopped->playing());
  stopped->setVolume(0);
  stopped->stop();
  stopped->stop();
  EXPECT_FALSE(stopped->playing());
  Loop::get().turn();
  EXPECT_EQ(ends->ended, 1);
}

TEST(SoundTest, PlaysManyAtOnceAndNoMore) {
  Ref<Sound> sound = decode(wav(20));
  std::vector<Ref<SoundChannel>> channels;
  while (Ref<SoundChannel> channel = sound->play(1000000)) channels.push_back(channel);
  EXPECT_EQ(channels.size(), 32u);
  channels[5]->stop();
  channels[5] = sound->play(1000000);
  EXPECT_TRUE(channels[5]);
  // The end of the stopped one, which is told late, doesn't end its successor.
  Loop::get().turn();
  for (const Ref<SoundChannel>& channel : channels) {
    EXPECT_TRUE(channel->playing());
    channel->stop();
  }
}

}  // namespace
