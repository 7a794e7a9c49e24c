#pragma once

#include "poker/core/service/Service.h"
#include "poker/mobile/IInvites.h"

namespace poker {

// The poker service of the mobile client: the core's, with components that also show the player what happens. The table
// of them is in the source file.
class MobileService : public Service, public IInvites {
  RT_CLASS(MobileService, Service)
 public:
  using Service::Service;

  // ---- What its owner hears, each once at most

  static constexpr const char* CONNECTED = "mobileService.connected";         // and every component has been led there
  static constexpr const char* SOCIAL_FAILED = "mobileService.socialFailed";  // it will never get there
  static constexpr const char* LOBBY_SHOWN = "mobileService.lobbyShown";      // to the player: popups may open now
  static constexpr const char* BANNED = "mobileService.banned";  // the player is; the service ends with that

  void preinit() override;
  void initLately() override;
  void destroy(ServiceDestroyReason reason = ServiceDestroyReason::UNKNOWN) override;

  using Service::invite;
  void invite(const std::vector<std::string>& userIDs) override;

 protected:
  void assemble() override;
  void initOnConnectionEstablished() override;
  void registerInitializer() override;

 private:
  void onInvited(rt::Event& event);
  void onNotInvited(rt::Event& event);
  void onFirstConnection();
  void onSocialStarted();
  void onStartData();
  void onSocialFailed();

  core::Bag start_;  // emptied with the first connection
  int64_t startTime_ = 0;
};

}  // namespace poker
