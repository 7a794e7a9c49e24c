#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/social/base/NativeAPI.h"

namespace social {

// What both bridges to VKontakte can.
class IVkontakteExtAPI {
 public:
  // A dialog or another function of the network's page, such as "showInviteBox". How it ends comes as an `ExtAPIEvent`.
  virtual void callMethod(const std::string& name, std::vector<rt::Value> arguments = {}) = 0;
  // A call of the network's interface, made by the page.
  using Answer = std::function<void(const rt::Value& reply)>;
  virtual void callAPI(const std::string& method, const rt::Value& params = {}, const Answer& callback = nullptr) = 0;

  // ---- The page's events

  static constexpr const char* APPLICATION_ADDED = "onApplicationAdded";
  static constexpr const char* BALANCE_CHANGED = "onBalanceChanged";
  static constexpr const char* SETTINGS_CHANGED = "onSettingsChanged";
  static constexpr const char* WALL_POST_SAVED = "onWallPostSave";
  static constexpr const char* WALL_POST_CANCELLED = "onWallPostCancel";
  static constexpr const char* FREQUEST_SUCCESS = "onRequestSuccess";
  static constexpr const char* FREQUEST_CANCEL = "onRequestCancel";
  static constexpr const char* FREQUEST_FAIL = "onRequestFail";
  static constexpr const char* ORDER_CANCELLED = "onOrderCancel";
  static constexpr const char* ORDER_SUCCESS = "onOrderSuccess";
  static constexpr const char* ORDER_FAILED = "onOrderFail";
  static constexpr const char* CALL_ACCEPTED = "onCallAccept";
  static constexpr const char* CALL_REJECTED = "onCallReject";

 protected:
  ~IVkontakteExtAPI() = default;
};

// A device can't show the network's page.
class VkontakteNativeAPI : public NativeAPI, public IVkontakteExtAPI {
  RT_CLASS(VkontakteNativeAPI, NativeAPI)
 public:
  VkontakteNativeAPI() { supported = false; }
  void callMethod(const std::string&, std::vector<rt::Value> = {}) override {}
  void callAPI(const std::string&, const rt::Value& = {}, const Answer& = nullptr) override {}
};

}  // namespace social
