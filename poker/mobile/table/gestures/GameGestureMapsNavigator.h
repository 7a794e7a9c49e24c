#pragma once

#include "ui/scene/Group.h"

namespace poker {

class ChatPanelContainer;
class GameTableView;
class MoveBasePanel;

class MapsNavigatorEvent : public rt::Event {
  RT_CLASS(MapsNavigatorEvent, Event)
 public:
  static constexpr const char* STRENCH_METER_PANEL_BUTTON = "strenchMeterPanelButton";

  using Event::Event;
};

// The lessons on gestures, over the table.
class GameGestureMapsNavigator : public ui::Group {
  RT_CLASS(GameGestureMapsNavigator, Group)
 public:
  // Parts of the screen, which own themselves.
  MoveBasePanel* movePanel = nullptr;
  ChatPanelContainer* chatPanel = nullptr;
  GameTableView* gameTable = nullptr;

  void init() { setIncludeAndVisible(false); }
  void dispose() override {}
  bool allowNavigation() const { return allowNavigation_; }
  void setAllowNavigation(bool allow) { allowNavigation_ = allow; }
  void showMap(std::string_view /*id*/ = {}, bool /*animate*/ = false) {}
  void closeMap(bool /*force*/ = false) {}
  const std::string& currentMapID() const { return currentMapID_; }  // also after it has closed; empty for none

 private:
  std::string currentMapID_;
  bool allowNavigation_ = true;
};

}  // namespace poker
