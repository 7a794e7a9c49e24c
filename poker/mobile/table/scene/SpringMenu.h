#pragma once

#include <vector>

#include "poker/data/user/PokerUser.h"
#include "runtime/Loop.h"
#include "ui/scene/CachingGroup.h"
#include "ui/scene/Tween.h"

namespace poker {

// Buttons that spring open around somebody at the table, over a soft shade, and fold up into one another again.
class SpringMenu : public ui::CachingGroup {
  RT_CLASS(SpringMenu, CachingGroup)
 public:
  static constexpr int32_t SIZE = 36;            // of a button, in dp
  static constexpr int32_t DURATION_OPEN = 750;  // milliseconds
  static constexpr int32_t DURATION_CLOSE = 250;
  static constexpr int32_t CLOSE_RESPECT_DELAY = 500;  // after the last respect that was sent from here
  static void describe(rt::Members<SpringMenu>& members);

  const rt::Ref<PokerUser>& user() const { return user_; }  // whom it is about, or null
  void setUser(const rt::Ref<PokerUser>& user);

  bool opened() const { return opened_; }  // until it has closed
  void open();                             // does nothing while it still closes
  void close(bool animate = true);

  double closeProgressValue() const { return progress_; }  // 0 is open, 1 closed; it swings beyond 0 when it opens
  void setCloseProgressValue(double progress);

  void preRender(int time) override;
  using Resting = SpringMenu;

 protected:
  void assemble() override;

  // A button, and where its middle lies in the open menu: in halves of a button from the menu's own.
  struct Spot {
    rt::Ref<ui::Node> button;
    int32_t x;
    int32_t y;
  };
  void spread(std::vector<Spot> spots);

  virtual void showUser() {}  // there is another one
  virtual void onOpen() {}
  virtual void onClose() {}  // it begins to
  virtual void onClosed() {}

  // To the menu's user, and the menu closes soon. Who has no respects left may buy some.
  void giveRespect();

 private:
  void moveTo(double progress);
  void onMoved();
  void hide();
  void closeSoftly() { close(); }

  rt::Ref<PokerUser> user_;
  bool opened_ = false;
  double progress_ = 1;
  std::vector<Spot> spots_;
  rt::Ref<ui::Tween> tween_;
  rt::Alarm closing_;
};

}  // namespace poker
