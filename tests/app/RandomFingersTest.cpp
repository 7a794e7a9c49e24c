#include <random>

#include "core/external/External.h"
#include "tests/app/Phone.h"
#include "ui/core/dpi.h"
#include "ui/scene/Scene.h"
#include "ui/text/Label.h"

// Somebody who taps, swipes and presses whatever there is, while the world around him breaks. Whatever he has done, a
// few calm seconds later he can sit down and play. TOUCHES sets how many, SEED which; EACH how many between two looks.
class RandomFingersTest : public PhoneTest {
 protected:
  int below(int limit) { return static_cast<int>(chance_() % static_cast<uint32_t>(limit)); }
  bool once(int in) { return below(in) == 0; }

  void touch() {
    const int fingers = once(10) ? 2 : 1;
    const double way = once(4) ? 400 : 0;
    rt::Point at[2];
    rt::Point by[2];
    const double dx = below(200) / 100.0 - 1;
    const double dy = below(200) / 100.0 - 1;
    for (int i = 0; i < fingers; ++i) {
      at[i] = {static_cast<double>(below(960)), static_cast<double>(below(640))};
      by[i] = {way * dx, way * dy};
      stage->touchBegin(i, at[i].x, at[i].y);
    }
    const int steps = way > 0 ? 1 + below(12) : 0;
    for (int step = 1; step <= steps; ++step) {
      pass(20);
      for (int i = 0; i < fingers; ++i) {
        stage->touchMove(i, at[i].x + by[i].x * step / steps, at[i].y + by[i].y * step / steps);
      }
    }
    pass(once(8) ? 700 : 20);
    for (int i = 0; i < fingers; ++i) stage->touchEnd(i, at[i].x + by[i].x, at[i].y + by[i].y);
    pass(20 + below(once(10) ? 5000 : 200));
  }

  void press() {
    static constexpr const char* KEYS[] = {"back", "escape", "enter"};
    player->key(KEYS[below(std::size(KEYS))]);
    if (once(2)) stage->textInput(std::to_string(below(1000)));
  }

  void disturb() {
    switch (below(7)) {
      case 0:
        return host.game.dropAll();
      case 1:
        core::External::call(core::External::APP_BACKGROUND);
        pass(below(60000));
        if (isRunning()) core::External::call(core::External::APP_FOREGROUND);
        return;
      case 2:
        return gpu->loseContext();
      case 3:
        host.game.isSilent = true;
        pass(below(20000));
        host.game.isSilent = false;
        return;
      case 4:
        return refuse();
      case 5:
        return endSessions();
      default:
        return kill();
    }
  }
  // Every second request fails.
  void refuse() {
    host.web.onRequest = [this](const host::WebRequest&) -> std::optional<host::WebReply> {
      if (once(2)) return {};
      return once(2) ? host::WebReply{.status = 503} : host::json(host::WebHost::refusal("internal"));
    };
    for (int i = below(10); i >= 0; --i) touch();
    host.web.onRequest = nullptr;
  }
  // As a host does that starts again.
  void endSessions() {
    for (const rt::Ref<host::Session>& session : std::vector(host.game.sessions())) session->end();
  }
  void kill() {
    host.web.onRequest = [](const host::WebRequest&) { return host::WebReply{.isDropped = true}; };
    host.game.publicPort = 1;
    endSessions();
    host.game.dropAll();
    for (int i = below(20); i >= 0; --i) touch();
    host.game.publicPort = 0;
    host.web.onRequest = nullptr;
  }

  void begin() { std::getenv("SHOTS") ? start() : startUnseen(); }
  static bool isRunning() { return core::External::available(); }
  // He may have ended the program.
  void beginAgain() {
    if (isRunning()) return;
    quit();
    begin();
    for (int i = 0; i < 100 && !isRunning(); ++i) pass(20);
  }
  // He leaves what he has opened.
  bool canPlay() {
    constexpr const char* TABLE = "settings";
    for (int i = 0; i < 600; ++i) {
      pass(200);
      beginAgain();
      if (sees(TABLE)) return true;
      if (sees(GUEST)) player->tap(GUEST);
      if (sees(LOBBY)) {
        player->tap(LOBBY);
      } else if (i % 10 == 9) {
        if (root->loadScreen()->parent()) {
          player->touch(240, 160);
        } else {
          player->key("back");
          if (sees("cancel")) player->tap("cancel");
          if (sees("Lobby")) player->tap("Lobby");  // from another page
        }
      }
    }
    return false;
  }

  // What he reads when he is stuck.
  static std::string words(const ui::Group& group) {
    std::string all;
    for (const auto& child : group.ownChildren()) {
      if (!child->visible()) continue;
      if (const auto* label = dynamic_cast<ui::Label*>(child.get())) all += label->text() + "|";
      if (const auto* inner = dynamic_cast<ui::Group*>(child.get())) all += words(*inner);
    }
    return all;
  }

  static int setting(const char* name, int usual) {
    const char* value = std::getenv(name);
    return value ? std::atoi(value) : usual;
  }
  void play(Edition edition) {
    const int touches = setting("TOUCHES", 120);
    const int seed = setting("SEED", 5);
    const int each = setting("EACH", 60);
    std::printf("%d touches from seed %d\n", touches, seed);
    chance_.seed(static_cast<uint32_t>(seed));
    use(edition == Edition::Messenger ? "ios" : "android", edition);
    begin();
    loginAgain();
    for (int i = 1; i <= touches && !HasFailure(); ++i) {
      SCOPED_TRACE("touch " + std::to_string(i) + " of seed " + std::to_string(seed));
      once(20) ? press() : touch();
      beginAgain();
      if (once(50)) disturb();
      for (const std::string& error : takeUncaught()) ADD_FAILURE() << "Uncaught error: " << error;
      if (auto* recorder = dynamic_cast<rt::RecordingDevice*>(gpu->device().get())) recorder->resetCounts();
      if (i % each != 0) continue;
      pass(10000);
      ASSERT_TRUE(canPlay()) << words(*ui::ZeltoUI::instance->scene());
      if (touches >= 1000) {
        std::printf("%d: %zu KB, %d things on the GPU with %ld KB\n", i, allocatedBytes() / 1024,
                    gpu->device()->liveHandles(), gpu->device()->totalGPUMemory() / 1024);
        std::fflush(stdout);
      }
    }
  }

 private:
  std::mt19937 chance_;
};

TEST_F(RandomFingersTest, LeaveAGameThatCanBePlayed) { play(Edition::Messenger); }
TEST_F(RandomFingersTest, LeaveTheStandardEditionToo) { play(Edition::Standard); }
