#pragma once

#include "poker/core/service/CoreServiceComponentCollection.h"
#include "poker/core/service/Service.h"
#include "poker/mobile/ApplicationSettings.h"
#include "ui/core/SubTexture.h"

namespace poker {

class Assets;

// A row of the settings, in the lobby or at the table: what the player reads, and what its switch shows and keeps.
struct SettingSwitch {
  const char* caption;  // above the rows with which it stands
  const char* text;
  const char* name;  // to statistics and scripts
  bool (ApplicationSettings::*isOn)() const;
  void (ApplicationSettings::*set)(bool);
  bool (ApplicationSettings::*isOffered)() const = nullptr;   // null: always
  rt::Ref<ui::SubTexture> (Assets::*icon)() const = nullptr;  // at the table

  static ApplicationSettings& settings() { return *Service::core().getComponent<ApplicationSettings>(); }

  // On a `ToggleSwitch`, or a row that has one. What isn't offered can't be touched and stays as it is.
  template <class T>
  void show(T& toggle) const {
    const bool canSwitch = !isOffered || (settings().*isOffered)();
    toggle.setDisabled(!canSwitch);
    if (canSwitch) toggle.setSelected((settings().*isOn)());
  }
  template <class T>
  void keep(const T& toggle) const {
    (settings().*set)(toggle.selected());
  }
};

}  // namespace poker
