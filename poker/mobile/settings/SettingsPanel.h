#pragma once

#include "poker/mobile/ApplicationSettings.h"
#include "poker/mobile/LobbyScreen.h"
#include "poker/mobile/settings/SettingsRows.h"
#include "ui/controls/Header.h"
#include "ui/controls/ScrollGroup.h"

namespace poker {

// The lobby's settings. Switches write what they show at once; the application's settings keep it.
class SettingsPanel : public LobbyScreen {
  RT_CLASS(SettingsPanel, LobbyScreen)
 public:
  void moveTo(double position) override;

 protected:
  ui::Node* headerPanel() const override { return settingsHeader_.get(); }
  void onAddToStage() override;

 private:
  void assemble() override;
  rt::Ref<ui::Node> group(std::initializer_list<rt::Ref<ui::Node>> rows);
  void showSettings();
  void showTexts();

  void onSound();
  void onMusic();
  void onVibration();
  void onHighlight();
  void onChatPresets();
  void onLogout();
  void onInfo();

  rt::Ref<ui::Header> settingsHeader_;
  rt::Ref<ui::Group> outerGroup_, decorations_;
  rt::Ref<ui::ScrollVGroup> contentGroup_;
  rt::Ref<SwitchItem> soundSwitch_, musicSwitch_, vibrationSwitch_, hightlightCombinationSwitch_, chatPresetsSwitch_;
  rt::Ref<LabelItem> versionLabel_, userIDLabel_;
};

}  // namespace poker
