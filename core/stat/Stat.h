#pragma once

#include <functional>
#include <string>

#include "core/stat/StatEvent.h"

namespace core {

// The way of every statistics event: empty fields take the global values, the extra members are added, and the back
// ends that the event asks for get it. They collect for 100 ms and send one request.
struct Stat {
  Stat() = delete;

  static void init();
  static void destroy();
  // Throws when project, site or type are nowhere defined. Without `init` the event is dropped.
  static void event(const rt::Ref<StatEvent>& event);

  // ---- What every event gets

  static inline std::string project;
  static inline std::string site;
  static inline std::string environment;
  static inline std::string subenvironment;
  static inline std::string visitType;
  static rt::Map& onSendExtraData();                             // outlasts restarts
  static inline std::function<void(StatEvent&)> onSendCallback;  // sees each event before it is checked

  // ---- Partners that count installs and purchases

  static void partnerEnableMobileAppTracker(const std::string& advertiser, const std::string& key);
  static void partnerTrackOpen();
  static void partnerTrackPurchase(double value);
};

// Where events come from: its fields fill the empty ones of its events, before the global values do.
class StatSource : public rt::Object {
 public:
  StatSource(std::string ownProject, std::string ownSite, std::string ownEnvironment,
             std::string ownSubenvironment = {})
      : project(std::move(ownProject)),
        site(std::move(ownSite)),
        environment(std::move(ownEnvironment)),
        subenvironment(std::move(ownSubenvironment)) {}

  void event(const rt::Ref<StatEvent>& event) const;
  void destroy();

  std::string project;
  std::string site;
  std::string environment;
  std::string subenvironment;
};

}  // namespace core
