#pragma once

#include <functional>

#include "ui/controls/Header.h"
#include "ui/controls/Panel.h"
#include "ui/controls/ScreenNavigator.h"

namespace poker {

// One of the screens between which the tabs and swipes lead. Its header slides up and out while the screen leaves.
class LobbyScreen : public ui::Panel, public ui::IScreenHeader {
  RT_CLASS(LobbyScreen, Panel)
 public:
  int32_t headerHeight() const override { return headerPanel()->height(); }
  void setHeaderAnimationProgress(double progress) override {
    headerPanel()->setTop(static_cast<int32_t>(progress * headerHeight()));
  }

  // Stands that many of its widths beside its place.
  virtual void moveTo(double position) = 0;

 protected:
  static constexpr int32_t HEADER_HEIGHT = 44;
  static constexpr int32_t HEADER_ROOM = HEADER_HEIGHT + 2;  // with the line at its foot, under which lists scroll

  // What slides; the header around it keeps its room.
  virtual ui::Node* headerPanel() const = 0;
  void addHeader(rt::Ref<ui::Header>& bar);  // the usual one
};

// How the screens are made that other features bring.
struct LobbyScreens {
  using Make = std::function<rt::Ref<LobbyScreen>()>;
  Make social;
  Make help;
  Make settings;
};

}  // namespace poker
