#pragma once

#include <string>
#include <vector>

#include "runtime/Event.h"

namespace device {

// What the client knows of the device, and the small services that it asks of it.
struct Device {
  Device() = delete;

  // First thing at a start. With a sender's id, Android registers for pushes.
  static void init(const std::string& pushSenderId = {});

  // ---- Who it is

  // Names this installation for good: the first id that the device ever gave. Empty where it gives none.
  static std::string id();
  static std::vector<std::string> ids();  // all that it gave, oldest first
  static std::string model();
  static std::string osVersion();
  static std::string userName();  // "player" and six digits where the device has none
  static bool isAmazonKindle();
  static bool isPureAndroid();
  static std::string androidPackageName();
  static std::string androidPackageSignature();

  // ---- Language

  static std::string systemLocale();   // as the device says it
  static std::string currentLocale();  // in the form "en_US", of a language that the client knows where it can be
  static std::vector<std::string> userLanguages();

  // ---- State

  // An `AirEvent` on the facade.
  static constexpr const char* BATTERY_LEVEL_CHANGED = "main.battery_level_changed";
  static double batteryLevel();  // 0 to 1
  static void setBatteryMonitorEnabled(bool on);
  static bool isWiFiConnected();
  static bool hasInternetConnection();
  static bool isVibrationSupported();
  static void vibrate(double milliseconds);

  // ---- Links between applications

  static std::string referrer();  // whoever brought the player to install it; Android only
  static void clearReferrer();
  static bool canOpenURL(const std::string& url);
  static void clearCookies();

  // ---- Pushes on Android, told on the application's dispatcher

  static constexpr const char* ANDROID_GCM_REGISTERED = "main.gcm_registered";
  static constexpr const char* ANDROID_GCM_REGISTRATION_FAIL = "main.gcm_failed";
  static std::string GCMRegId();
  static void clearStalePNotifications();

  // ---- The rest

  static rt::Value permission(const std::string& command);  // for `DevicePermission`
  static void logMessage(const std::string& text);
  static void restartApp();  // Android only
  static void appRestart();
  static void appExit();

  static void addEventListener(std::string_view type, const rt::Listener& listener, bool capture = false,
                               int priority = 0, bool weak = false);
  static void removeEventListener(std::string_view type, const rt::Listener& listener, bool capture = false);
};

}  // namespace device
