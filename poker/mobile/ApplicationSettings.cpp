#include "poker/mobile/ApplicationSettings.h"

#include "core/social/Social.h"
#include "device/application/Device.h"
#include "device/social/ZirizuVizApplication.h"
#include "poker/core/account/UserUpdate_.h"
#include "poker/core/service/Service.h"
#include "poker/data/room/RoomData.h"
#include "poker/data/table/TableData.h"
#include "poker/data/user/PokerUser.h"
#include "poker/data/user/PreferenceData.h"
#include "poker/mobile/isLumzo.h"
#include "ui/core/SoundManager.h"
#include "ui/core/ZeltoUI.h"

namespace poker {

namespace {

ui::SoundManager& sounds() { return *ui::ZeltoUI::instance->soundManager(); }

bool isGooglePlayer() {
  const auto& login = device::ZirizuVizApplication::provider();
  return social::Social().is("MobileDevice") && login && login->loginProviderName() == "GooglePlus";
}

}  // namespace

// Stores the defaults of settings that were never chosen, and switches sound and music accordingly.
void ApplicationSettings::initializeOnConnectionEstablised_() {
  CoreServiceComponent::initializeOnConnectionEstablised_();
  setSoundOn(isOn(SOUND, true));
  setMusicOn(isOn(MUSIC, isGooglePlayer()));
  if (!has(HIGHLIGHT)) setHightlightCombination(true);
  if (!has(GESTURES_MAP_AUTO_SHOW)) setAutoGestureMaps(true);
  setVibration(isOn(VIBRATION, canVibrate()));
  setChatPresets(isOn(CHAT_PRESETS, true));
}

void ApplicationSettings::keep(const char* key, bool value) {
  store_->data().set(key, value);
  store_->flush();
}

void ApplicationSettings::setSoundOn(bool value) {
  if (sounds().soundOn() == value && has(SOUND)) return;
  keep(SOUND, value);
  sounds().setSoundOn(value);
  core().dispatch(SOUNDS_SETTINGS_CHANGE);
}

void ApplicationSettings::setMusicOn(bool value) {
  if (sounds().musicOn() == value && has(MUSIC)) return;
  keep(MUSIC, value);
  sounds().setMusicOn(value);
  core().dispatch(SOUNDS_SETTINGS_CHANGE);
}

void ApplicationSettings::setVibration(bool value) { keep(VIBRATION, value && canVibrate()); }
bool ApplicationSettings::canVibrate() const { return device::Device::isVibrationSupported(); }

bool ApplicationSettings::strengthMeter() const {
  const PokerUser* me = core().me();
  return me && me->preferences()->getValue(PreferenceType::ODDS_ENABLED) != 0;
}
void ApplicationSettings::setStrengthMeter(bool value) {
  core().userUpdate()->setPreferance(PreferenceType::ODDS_ENABLED, value);
}
bool ApplicationSettings::strengthMeterAvailable() const {
  const TableData* table = core().table();
  return table && table->room() && table->room()->strengthMeterAvailable();
}

bool ApplicationSettings::lobbyLightParallaxOn() const { return !isLumzo && isOn(PARALLAX); }
bool ApplicationSettings::hasLobbyLightParallaxSettings() const { return isLumzo || store_->data().has(PARALLAX); }

}  // namespace poker
