#include "poker/mobile/settings/SettingsPanel.h"

#include "core/application/ApplicationInitializer.h"
#include "core/l10n/Locale.h"
#include "core/utils/Console.h"
#include "device/application/AirApplication.h"
#include "device/application/Device.h"
#include "device/social/ZirizuVizApplication.h"
#include "poker/core/service/CoreServiceComponentCollection.h"
#include "poker/core/service/Service.h"
#include "poker/data/user/PokerUser.h"
#include "poker/mobile/I.h"
#include "poker/mobile/IMobilePoker.h"
#include "poker/mobile/PopupRouter.h"
#include "poker/mobile/controls/lists/Dividers.h"
#include "poker/mobile/controls/screens/Decorations.h"
#include "poker/mobile/controls/screens/HelpScreenLayer.h"
#include "poker/mobile/isLumzo.h"
#include "poker/mobile/resources/Assets.h"
#include "poker/mobile/show/Popups.h"
#include "runtime/Utf.h"
#include "ui/core/ZeltoUI.h"
#include "ui/scene/ParallaxGroup.h"
#include "ui/scene/VGroup.h"

namespace poker {

namespace {

ApplicationSettings& settings() { return *Service::core().getComponent<ApplicationSettings>(); }

}  // namespace

void SettingsPanel::assemble() {
  constexpr int32_t INFO_LINE = 24;
  LobbyScreen::assemble();
  addHeader(settingsHeader_);
  const auto toggle = [this](rt::Ref<SwitchItem>& field, const char* text, const char* name, auto handler) {
    return ui(field).text(text).statName(name).on(rt::Event::CHANGE, this, handler);
  };
  const auto caption = [](const char* text) { return ui<LabelItem>().text(text); };
  const auto info = [this](rt::Ref<LabelItem>& field) {
    return ui(field, {.height = INFO_LINE})
        .set(&LabelItem::setIsTouchable, true)
        .on(rt::Event::CHANGE, this, &SettingsPanel::onInfo);
  };
  add({ui(outerGroup_, {.left = 0, .wide = 100, .high = 100})
           .add({
               ui(decorations_, {.wide = 100, .high = 100})
                   .add({ui<ui::ParallaxGroup>({.wide = 100, .high = 100})
                             .add({
                                 ui<LeftDecorChipsCards>({.left = 0, .bottom = 0}),
                                 ui<RightDecorChipsCardsWithBlackChip>({.right = 0, .bottom = 0}),
                             })}),
               ui(contentGroup_, {.centerX = 0, .width = 306, .high = 100})
                   .add({
                       caption("ui.SettingsPanel.sounds"),
                       group({toggle(soundSwitch_, "ui.SettingsPanel.soundSwitch", "sound", &SettingsPanel::onSound),
                              toggle(musicSwitch_, "ui.SettingsPanel.musicSwitch", "music", &SettingsPanel::onMusic)}),
                       caption("ui.SettingsPanel.table"),
                       group({toggle(vibrationSwitch_, "ui.SettingsPanel.vibrationSwitch", "vibration",
                                     &SettingsPanel::onVibration),
                              toggle(hightlightCombinationSwitch_, "ui.SettingsPanel.hightlightCombinationSwitch",
                                     "hightlight_combination", &SettingsPanel::onHighlight),
                              toggle(chatPresetsSwitch_, "ui.SettingsPanel.chatPresetsSwitch", "chat_presets",
                                     &SettingsPanel::onChatPresets)}),
                       caption("ui.SettingsPanel.account"),
                       group({ui<LogoutButtonItem>().on(rt::Event::CHANGE, this, &SettingsPanel::onLogout)}),
                       info(versionLabel_),
                       info(userIDLabel_),
                       ui<ui::Group>({.height = 10}),
                   }),
           })});
  contentGroup_->setClipContent(true);  // it scrolls below the header
}

// Rows on one ground, with lines between them.
rt::Ref<ui::Node> SettingsPanel::group(std::initializer_list<rt::Ref<ui::Node>> rows) {
  constexpr int32_t EDGE = 3;
  const rt::Ref<ui::VGroup> column = ui<ui::VGroup>({.left = EDGE, .top = EDGE});
  for (const auto& row : rows) {
    if (!column->children().empty()) column->addChild(ui<HorizontalDiv>({.wide = 100}));
    column->addChild(row);
  }
  const rt::Ref<ui::Group> ground = ui<ui::Group>({.width = 306}).add({column});
  ground->setPaddingBottomDp(EDGE);
  ground->setBackgroundSkin(rt::make<ui::Scale9Image>(I::assets->dropListBg()));
  return ground;
}

void SettingsPanel::moveTo(double position) {
  outerGroup_->setLeft(static_cast<int32_t>(position * ui::ZeltoUI::instance->stageWidth()));
}

void SettingsPanel::onAddToStage() {
  contentGroup_->setChildLayers(
      {HelpScreenLayer::BACKGROUND, 5, 10, 15, HelpScreenLayer::TEXT, HelpScreenLayer::OVERLAY});
  LobbyScreen::onAddToStage();
  whileOnStage(&Service::core(), ApplicationSettings::SOUNDS_SETTINGS_CHANGE, this, &SettingsPanel::showSettings);
  showTexts();
}

void SettingsPanel::showTexts() {
  settingsHeader_->setTitle(core::getLocale("mainNavigator_settings"));
  const auto& version = core::ApplicationInitializer::version();
  std::string edition = device::AirApplication::params().subenv;
  if (!edition.empty()) edition = "(" + rt::upperCase(edition.substr(0, 1)) + ")";
  versionLabel_->setText("ver: " + (version ? version->toString() : "") + edition);
  userIDLabel_->setText("user id: " + Service::core().me()->id());
}

// ---- Switches

void SettingsPanel::showSettings() {
  const ApplicationSettings& now = settings();
  const bool canVibrate = device::Device::isVibrationSupported();
  soundSwitch_->setSelected(now.soundOn());
  musicSwitch_->setSelected(now.musicOn());
  hightlightCombinationSwitch_->setSelected(now.hightlightCombination());
  chatPresetsSwitch_->setSelected(now.chatPresets());
  vibrationSwitch_->setDisabled(!canVibrate);
  if (canVibrate) vibrationSwitch_->setSelected(now.vibration());
}

void SettingsPanel::onSound() { settings().setSoundOn(soundSwitch_->selected()); }
void SettingsPanel::onMusic() { settings().setMusicOn(musicSwitch_->selected()); }
void SettingsPanel::onVibration() { settings().setVibration(vibrationSwitch_->selected()); }
void SettingsPanel::onHighlight() { settings().setHightlightCombination(hightlightCombinationSwitch_->selected()); }
void SettingsPanel::onChatPresets() { settings().setChatPresets(chatPresetsSwitch_->selected()); }

// ---- The account

void SettingsPanel::onLogout() {
  const auto& provider = device::ZirizuVizApplication::provider();
  if (isLumzo && provider && provider->loginProviderName() == "Lumzo") {
    I::view->show(ShowLumzoEngage{.isWarning = true});
  } else {
    I::poker->logout();
  }
}

void SettingsPanel::onInfo() {
  core::Console::send(core::Console::Report::OnDemand);
  I::poker->copyInfo();
}

}  // namespace poker
