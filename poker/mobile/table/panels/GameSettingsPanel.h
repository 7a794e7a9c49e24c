#pragma once

#include "core/utils/Bag.h"
#include "poker/mobile/controls/buttons/ToggleSwitch.h"
#include "ui/controls/Button.h"
#include "ui/text/Label.h"

namespace poker {

class ApplicationSettings;
class PreferenceData;
class PreferenceEvent;

// What the player can switch at the table. It comes down from the upper edge and keeps nothing itself: each switch
// shows what is stored elsewhere. The buttons say an `ExitPanelEvent`.
class GameSettingsPanel : public ui::Group {
  RT_CLASS(GameSettingsPanel, Group)
 public:
  static constexpr int32_t HEIGHT = 220;

 private:
  struct Row;
  void assemble() override;
  void onAddToStage() override;
  void onRemoveFromStage() override;
  rt::Ref<ui::Node> row(rt::Ref<ToggleSwitch>& toggle, const Row& row);

  ApplicationSettings& settings() const;
  const PreferenceData* preferences() const;  // null without a player
  void showAll();
  void showSounds();
  void showMeter();
  void onPreference(PreferenceEvent& event);

  void saveSound();
  void saveMusic();
  void saveMeter();
  void saveVibration();
  void saveChatPresets();
  void askForGestures();
  void askForHelp();

  rt::Ref<ui::Group> mainGroup_;
  rt::Ref<ToggleSwitch> soundSwitch_;
  rt::Ref<ToggleSwitch> musicSwitch_;
  rt::Ref<ToggleSwitch> vibrationSwitch_;
  rt::Ref<ToggleSwitch> strenchMeterSwitch_;
  rt::Ref<ui::Image> strenchIcon_;
  rt::Ref<ui::Image> vibrationIcon_;
  rt::Ref<ui::Label> strenchLabel_;
  rt::Ref<ui::Label> vibrationLabel_;
  rt::Ref<ToggleSwitch> chatPresetsSwitch_;
  rt::Ref<ui::Button> gesturesButton_;
  rt::Ref<ui::Button> helpButton_;
  core::Bag bag_;
};

}  // namespace poker
