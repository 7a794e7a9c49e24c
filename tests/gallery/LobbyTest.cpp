#include <gtest/gtest.h>

#include <random>

#include "tests/support/Support.h"
#include "tools/gallery/Pages.h"
#include "ui/controls/Button.h"
#include "ui/controls/List.h"
#include "ui/controls/LockScreen.h"
#include "ui/controls/NotifyNavigator.h"
#include "ui/controls/PopupNavigator.h"
#include "ui/core/TouchManager.h"
#include "ui/core/dpi.h"
#include "ui/scene/Scene.h"

using namespace ui;

namespace {

size_t countNodes(const Node& node) {
  size_t count = 1;
  if (const auto* group = dynamic_cast<const Group*>(&node)) {
    for (const auto& child : group->ownChildren()) count += countNodes(*child);
  }
  return count;
}

// The first node, from the top down, that fits.
template <class T, class F>
T* find(const Node& node, F fits) {
  const auto* group = dynamic_cast<const Group*>(&node);
  if (!group || !node.visible()) return nullptr;
  const Group::Children& children = group->ownChildren();
  for (auto child = children.rbegin(); child != children.rend(); ++child) {
    auto* found = dynamic_cast<T*>(child->get());
    if (found && found->visible() && fits(*found)) return found;
    if ((found = find<T>(**child, fits))) return found;
  }
  return nullptr;
}

// The gallery's lobby, used by hand. Its picture is small, for speed; points are those of the stage.
class LobbyTest : public Clocked {
 protected:
  static constexpr int WIDTH = 480;
  static constexpr int HEIGHT = 320;
  static constexpr int SCALE = 10;

  LobbyTest() {
    dpi = 1;
    Scene::setOverlays<PopupNavigator, NotifyNavigator, LockScreen>();
    auto window = rt::make<rt::Window>(rt::openHeadless(WIDTH / SCALE, HEIGHT / SCALE));
    ZeltoUI::instance = rt::make<ZeltoUI>();
    root = ZeltoUI::instance.get();
    root->init(window->stage(), window->gpuLayer(), WIDTH, HEIGHT, WIDTH / SCALE, HEIGHT / SCALE);
    while (!root->contextValid()) loop.advance(5);
    root->setNeedRender(true);
    nodesBefore = countNodes(*root->scene());
    gallery = rt::make<gallery::Gallery>(window);
    gallery::app(*gallery);
    frame(3);
  }
  ~LobbyTest() override {
    gallery = nullptr;
    ZeltoUI::instance = nullptr;
    loop.advance(20);
  }

  void frame(int count = 1) {
    for (int i = 0; i < count; ++i) loop.advance(17);
  }
  void touch(TouchPhase phase, int x, int y, int finger = 1) {
    root->touchManager()->onTouch(phase, finger, static_cast<double>(x) / SCALE, static_cast<double>(y) / SCALE);
    frame();
  }
  void tap(int x, int y) {
    touch(TouchPhase::BEGAN, x, y);
    touch(TouchPhase::ENDED, x, y);
    frame(20);
  }
  void tap(std::string_view label) {
    const Button* button = find<Button>(*root->scene(), [&](Button& at) { return at.label() == label; });
    ASSERT_TRUE(button) << label;
    tap(button->xGlobal() + button->width() / 2, button->yGlobal() + button->height() / 2);
  }
  void drag(int x, int y, int dx, int dy) {
    touch(TouchPhase::BEGAN, x, y);
    for (int step = 1; step <= 8; ++step) touch(TouchPhase::MOVED, x + dx * step / 8, y + dy * step / 8);
    touch(TouchPhase::ENDED, x + dx, y + dy);
    frame(20);
  }

  std::string screen() {
    return find<ScreenNavigator>(*root->scene(), [](ScreenNavigator& at) { return at.allowSwipeChange(); })
        ->activeScreenID();
  }
  PopupNavigator& popups() { return *root->scene()->popups(); }

  void closePage() {
    popups().closeAllPopups();
    root->scene()->removeAllChildren();
    frame(400);  // the toasts go by themselves
    EXPECT_EQ(countNodes(*root->scene()), nodesBefore);
  }

  ZeltoUI* root = nullptr;
  rt::Ref<gallery::Gallery> gallery;
  size_t nodesBefore = 0;
};

}  // namespace

TEST_F(LobbyTest, AVisit) {
  drag(400, 150, -300, 10);
  EXPECT_EQ(screen(), "Friends");
  drag(100, 150, 300, 10);
  EXPECT_EQ(screen(), "Tables");

  // Thrown, the list runs on without changing the screen.
  const List* list = find<List>(*root->scene(), [](List&) { return true; });
  drag(240, 240, 5, -180);
  frame(60);
  EXPECT_GT(list->renderers.front()->data().toInt(), 5);
  EXPECT_EQ(screen(), "Tables");

  tap(240, 150);
  tap("Rules");
  EXPECT_EQ(popups().getPopupsCount(), 2);
  tap("I see");
  EXPECT_EQ(popups().getPopupsCount(), 1);
  tap("Sit down");
  EXPECT_FALSE(popups().hasPopups());
  EXPECT_EQ(root->scene()->notifyNavigator()->numChildren(), 1);

  tap("Help");
  tap("Lose the connection");
  tap("Tables");
  EXPECT_EQ(screen(), "Help");
  frame(100);
  tap("Tables");
  EXPECT_EQ(screen(), "Tables");
  closePage();
}

TEST_F(LobbyTest, OutlivesTenThousandRandomTouches) {
  std::mt19937 random(11);
  const auto upTo = [&](int limit) { return static_cast<int>(random() % static_cast<unsigned>(limit)); };
  struct {
    bool isDown = false;
    int x = 0;
    int y = 0;
  } fingers[2];
  std::map<std::string, int> visited;
  int opened = 0;
  for (int i = 0; i < 10000; ++i) {
    const int id = fingers[1].isDown ? upTo(2) : upTo(40) == 0;
    auto& finger = fingers[id];
    TouchPhase phase = TouchPhase::BEGAN;
    if (!finger.isDown) {
      finger = {true, upTo(WIDTH), upTo(HEIGHT)};
    } else if (upTo(2) == 0) {
      phase = TouchPhase::ENDED;
      finger.isDown = false;
    } else {
      phase = TouchPhase::MOVED;
      const int reach = upTo(2) == 0 ? 5 : 150;
      finger.x += upTo(2 * reach) - reach;
      finger.y += upTo(2 * reach) - reach;
    }
    root->touchManager()->onTouch(phase, id, static_cast<double>(finger.x) / SCALE,
                                  static_cast<double>(finger.y) / SCALE);
    if (upTo(2) == 0) frame(1 + upTo(3));
    ++visited[screen()];
    opened += popups().hasPopups();
  }
  for (int id : {0, 1}) root->touchManager()->onTouch(TouchPhase::ENDED, id, 0, 0);
  frame(400);
  EXPECT_EQ(visited.size(), 4u);
  EXPECT_GT(opened, 100);

  // Everything still answers.
  for (int i = 0; i < 10 && popups().hasPopups(); ++i) {
    if (popups().getVisiblePopup()->closeOnTouch()) {
      tap(5, 5);
    } else {
      tap("×");
    }
  }
  EXPECT_FALSE(popups().hasPopups());
  for (const char* tab : {"Settings", "Help", "Friends", "Tables"}) {
    tap(tab);
    EXPECT_EQ(screen(), tab);
  }
  tap(240, 150);
  EXPECT_TRUE(popups().hasPopups());
  closePage();
}
