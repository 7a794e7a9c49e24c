#pragma once

#include "core/event/AnyEvent.h"

namespace poker {

// Requests for advertisements, on the service, and what there is to see, on `IRewardedVideos::events`.
class SupersonicPokerEvent : public core::AnyEvent {
  RT_CLASS(SupersonicPokerEvent, core::AnyEvent)
 public:
  static constexpr const char* SHOW_OFFERWALL = "showSupersonicOfferwall";
  static constexpr const char* SHOW_VIDEO = "showSupersonicVideo";
  static constexpr const char* SHOW_VIDEO_TEST = "showSupersonicVideoTest";  // without a question

  static constexpr const char* VIDEO_AVAILABLE = "adEventVideoAvailable";
  static constexpr const char* NO_MORE_VIDEO = "adEventNoMoreVideo";
  static constexpr const char* OFFERWALL_AVAILABLE = "offerwallAvailable";
  static constexpr const char* OFFERWALL_UNAVAILABLE = "offerwallUnavailable";

  using AnyEvent::AnyEvent;
};

// Chips for watching advertisements, for whoever offers them to the player.
class IRewardedVideos {
 public:
  static inline IRewardedVideos* current = nullptr;  // while the client runs

  virtual bool videoAvailable() const = 0;      // one can begin at once
  virtual bool offerwallAvailable() const = 0;  // an advertiser's tasks
  virtual rt::EventDispatcher& events() = 0;

 protected:
  ~IRewardedVideos() = default;
};

}  // namespace poker
