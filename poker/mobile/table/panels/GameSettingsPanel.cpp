#include "poker/mobile/table/panels/GameSettingsPanel.h"

#include "device/application/Device.h"
#include "poker/core/account/UserUpdate_.h"
#include "poker/core/service/Service.h"
#include "poker/data/room/RoomData.h"
#include "poker/data/table/TableData.h"
#include "poker/data/user/PokerUser.h"
#include "poker/data/user/PreferenceData.h"
#include "poker/events/PreferenceEvent.h"
#include "poker/mobile/ApplicationSettings.h"
#include "poker/mobile/I.h"
#include "poker/mobile/controls/lists/Dividers.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/table/TableEvents.h"
#include "poker/mobile/theme/ComponentNames.h"
#include "poker/mobile/theme/Fonts.h"
#include "ui/scene/HGroup.h"
#include "ui/scene/Scale9Image.h"
#include "ui/scene/VGroup.h"

namespace poker {

namespace {

constexpr int32_t ROW_HEIGHT = 48;

void offer(bool isOffered, ToggleSwitch& toggle, ui::Image& icon, ui::Label& label) {
  toggle.setDisabled(!isOffered);
  icon.setAlpha(isOffered ? 1 : 0.5);
  label.setFont(Fonts::FONT_12, isOffered ? Fonts::COLOR_WHITE : Fonts::COLOR_GRAY_4);
}

}  // namespace

// One switch, with the picture and the words before it.
struct GameSettingsPanel::Row {
  rt::Ref<ui::Image>& icon;
  rt::Ref<ui::SubTexture> texture;
  rt::Ref<ui::Label>& label;
  const char* text;
  const char* name;
  void (GameSettingsPanel::*save)();
};

rt::Ref<ui::Node> GameSettingsPanel::row(rt::Ref<ToggleSwitch>& toggle, const Row& row) {
  return ui<Group>({.height = ROW_HEIGHT, .wide = 100})
      .add({
          ui(row.icon, {.left = 8, .centerY = 0}).image(row.texture),
          ui(row.label, {.left = 43, .right = 88, .centerY = 0})
              .font(Fonts::FONT_12)
              .text(row.text)
              .set(&ui::Label::setTrimByParent, true),
          ui(toggle, {.right = 9, .centerY = 0}).statName(row.name).on(rt::Event::CHANGE, this, row.save),
      });
}

void GameSettingsPanel::assemble() {
  Group::assemble();
  place({.height = HEIGHT, .wide = 100});
  setTouchable(true);  // what lies below isn't meant
  const Assets& assets = *I::assets;
  const auto well = [&](const char* caption, std::initializer_list<rt::Ref<ui::Node>> rows) -> rt::Ref<ui::Node> {
    auto content = rt::make<ui::VGroup>();
    content->place({.top = 22, .wide = 100});
    content->add(rows);
    return ui<Group>({.height = 175, .wide = 100})
        .set(&Group::setBackgroundSkin, rt::make<ui::Scale9Image>(assets.bkg_content()))
        .add({
            ui<ui::Label>({.left = 10, .top = 6}).font(Fonts::FONT_12, Fonts::COLOR_GRAY_2).text(caption),
            content,
        });
  };
  const auto line = [] {
    return ui<Group>({.height = 2, .wide = 100}).add({ui<HorizontalDiv>({.left = 9, .right = 9})});
  };
  const auto button = [&](rt::Ref<ui::Button>& field, const rt::Ref<ui::SubTexture>& icon, const char* text,
                          const char* name, void (GameSettingsPanel::*ask)()) {
    return ui(field, {.wide = 100})
        .look(ComponentNames::BUTTON_GLASS_WITH_ICON)
        .image(icon)
        .text(text)
        .statName(name)
        .click(this, ask);
  };
  rt::Ref<ui::Image> icons[3];
  rt::Ref<ui::Label> labels[3];
  mainGroup_ = rt::make<ui::HGroup>();
  add({
      // Its frame lies beyond the edges of the screen.
      ui<Group>({.left = -8, .top = -24, .right = -8, .bottom = 0})
          .set(&Group::setBackgroundSkin, rt::make<ui::Scale9Image>(assets.panel_popupChat())),
      ui<ui::Scale3ImageHorMirror>({.bottom = 25, .centerX = 0, .width = 44})
          .image(assets.scroll_hor_basicBlue())
          .set(&ui::Scale3ImageHorMirror::setAlpha, 0.5),
      ui(mainGroup_, {.left = 10, .top = 10, .right = 10, .gap = 8})
          .add({
              well("ui.GameSettingsPanel.sound",
                   {
                       row(soundSwitch_, {icons[0], assets.icon_options_sfx(), labels[0],
                                          "ui.GameSettingsPanel.soundSwitch", "sound", &GameSettingsPanel::saveSound}),
                       line(),
                       row(musicSwitch_, {icons[1], assets.icon_options_music(), labels[1],
                                          "ui.GameSettingsPanel.musicSwitch", "music", &GameSettingsPanel::saveMusic}),
                       line(),
                       row(vibrationSwitch_,
                           {vibrationIcon_, assets.icon_options_vibro(), vibrationLabel_,
                            "ui.GameSettingsPanel.vibrationSwitch", "vibration", &GameSettingsPanel::saveVibration}),
                   }),
              well("ui.GameSettingsPanel.table",
                   {
                       row(strenchMeterSwitch_,
                           {strenchIcon_, assets.icon_options_strMeter(), strenchLabel_,
                            "ui.GameSettingsPanel.strenchMeterSwitch", "strength", &GameSettingsPanel::saveMeter}),
                       line(),
                       row(chatPresetsSwitch_, {icons[2], assets.icon_options_presets(), labels[2],
                                                "ui.GameSettingsPanel.chatPresetsSwitch", "chat_presets",
                                                &GameSettingsPanel::saveChatPresets}),
                       line(),
                       ui<ui::HGroup>({.wide = 100, .gap = 10, .padding = 8})
                           .add({
                               button(gesturesButton_, assets.icon_button_gesture(),
                                      "ui.GameSettingsPanel.gesturesButton", "gestures",
                                      &GameSettingsPanel::askForGestures),
                               button(helpButton_, assets.icon_button_help(), "ui.GameSettingsPanel.helpButton", "help",
                                      &GameSettingsPanel::askForHelp),
                           }),
                   }),
          }),
  });
  mainGroup_->setChildLayers({0, 5, 10, 15, 20, 25});
}

// ---- What is stored

ApplicationSettings& GameSettingsPanel::settings() const {
  return *Service::core().getComponent<ApplicationSettings>();
}
const PreferenceData* GameSettingsPanel::preferences() const {
  return Service::core().me() ? Service::core().me()->preferences() : nullptr;
}

void GameSettingsPanel::onAddToStage() {
  Group::onAddToStage();
  bag_.listen(&Service::core(), ApplicationSettings::SOUNDS_SETTINGS_CHANGE, this, &GameSettingsPanel::showSounds);
  if (const PreferenceData* own = preferences()) {
    bag_.listen(const_cast<PreferenceData*>(own), PreferenceEvent::CHANGE, this, &GameSettingsPanel::onPreference);
  }
  showAll();
}

void GameSettingsPanel::onRemoveFromStage() {
  Group::onRemoveFromStage();
  bag_.empty();
}

void GameSettingsPanel::showAll() {
  const auto switches = {soundSwitch_, musicSwitch_, vibrationSwitch_, strenchMeterSwitch_, chatPresetsSwitch_};
  for (const auto& toggle : switches) toggle->useAnimation = false;
  showSounds();
  showMeter();
  const bool canVibrate = device::Device::isVibrationSupported();
  offer(canVibrate, *vibrationSwitch_, *vibrationIcon_, *vibrationLabel_);
  if (canVibrate) vibrationSwitch_->setSelected(settings().vibration());
  chatPresetsSwitch_->setSelected(settings().chatPresets());
  for (const auto& toggle : switches) toggle->useAnimation = true;
}

void GameSettingsPanel::showSounds() {
  soundSwitch_->setSelected(settings().soundOn());
  musicSwitch_->setSelected(settings().musicOn());
}

void GameSettingsPanel::showMeter() {
  const TableData* table = Service::core().table();
  const bool isOffered = table && table->room() && table->room()->strengthMeterAvailable();
  offer(isOffered, *strenchMeterSwitch_, *strenchIcon_, *strenchLabel_);
  if (isOffered && preferences()) {
    strenchMeterSwitch_->setSelected(preferences()->getValue(PreferenceType::ODDS_ENABLED) != 0);
  }
}

void GameSettingsPanel::onPreference(PreferenceEvent& event) {
  if (event.changedType == PreferenceType::ODDS_ENABLED) showMeter();
}

// ---- What the player switches

void GameSettingsPanel::saveSound() { settings().setSoundOn(soundSwitch_->selected()); }
void GameSettingsPanel::saveMusic() { settings().setMusicOn(musicSwitch_->selected()); }
void GameSettingsPanel::saveVibration() { settings().setVibration(vibrationSwitch_->selected()); }
void GameSettingsPanel::saveChatPresets() { settings().setChatPresets(chatPresetsSwitch_->selected()); }
void GameSettingsPanel::saveMeter() {
  if (strenchMeterSwitch_->disabled()) return;
  Service::core().userUpdate()->setPreferance(PreferenceType::ODDS_ENABLED, strenchMeterSwitch_->selected());
}

void GameSettingsPanel::askForGestures() { dispatchEvent(*rt::make<ExitPanelEvent>(ExitPanelEvent::GESTURES_HELP)); }
void GameSettingsPanel::askForHelp() { dispatchEvent(*rt::make<ExitPanelEvent>(ExitPanelEvent::HELP)); }

}  // namespace poker
