#pragma once

#include "poker/mobile/table/gestures/DottedPageIndicator.h"
#include "ui/controls/Button.h"
#include "ui/controls/ScreenNavigator.h"

namespace poker {

class ChatPanelContainer;
class GameTableView;
class MoveBasePanel;

class MapsNavigatorEvent : public rt::Event {
  RT_CLASS(MapsNavigatorEvent, Event)
 public:
  static constexpr const char* STRENCH_METER_PANEL_BUTTON = "strenchMeterPanelButton";  // to the table's settings

  using Event::Event;
};

// The lessons on gestures, over the table: a page for each, dots that count them, and a switch for lessons that come by
// themselves.
//
// Whoever shows a lesson by its name also closes it. Without a name the player leafs through them: he swipes, and a tap
// closes them. A swipe makes a lesson that was shown to him his own.
class GameGestureMapsNavigator : public ui::Group {
  RT_CLASS(GameGestureMapsNavigator, Group)
 public:
  // Parts of the screen, which own themselves. Set before `init`.
  MoveBasePanel* movePanel = nullptr;
  ChatPanelContainer* chatPanel = nullptr;
  GameTableView* gameTable = nullptr;

  void init();              // for a table
  void dispose() override;  // until the next one

  void showMap(std::string_view id = {}, bool animate = false);
  void closeMap(bool force = false);        // without force only a lesson that was shown by its name
  const std::string& currentMapID() const;  // also after it has closed; empty before `init`

  // Whether the player can leave the lesson for others.
  bool allowNavigation() const { return allowNavigation_; }
  void setAllowNavigation(bool allow);

  void render(int time) override;
  using Resting = GameGestureMapsNavigator;

 private:
  void assemble() override;
  void onRemoveFromStage() override;
  void build();
  template <class T>
  void addPage();
  void close();
  void onSwipe(ui::TouchManagerEvent& touch);
  void onTouchEnd(ui::TouchManagerEvent& touch);
  void invite(const ui::TouchManagerEvent& touch);
  void onAutoChange();

  bool allowNavigation_ = true;
  bool ignoreTouchEnd_ = false;  // of the touch that opened it, or swiped
  std::string requestedMap_;
  std::vector<std::string> order_;  // of the pages
  rt::Ref<ui::ScreenNavigator> navigator_;
  rt::Ref<ui::Image> topShade_;  // behind the dots and the switch, which lie over the upper seats
  rt::Ref<DottedPageIndicator> pagesIndicator_;
  rt::Ref<ui::Button> autoButton_;
  rt::Ref<ui::Tween> tween_;
};

}  // namespace poker
