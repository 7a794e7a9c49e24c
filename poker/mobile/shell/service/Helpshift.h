#pragma once

#include <optional>
#include <string>

#include "device/helpshift/HelpshiftSDKConfig.h"
#include "poker/core/service/CoreServiceComponent.h"
#include "poker/mobile/ISupportDesk.h"

namespace poker {

// Opens the screens of the support desk, and tells the staff there who asks. Whoever was banned may still write to
// them: the component then answers after its end, for the player whom `saveBannedUserInfo` has noted.
class Helpshift : public CoreServiceComponent, public ISupportDesk {
  RT_CLASS(Helpshift, CoreServiceComponent)
 public:
  // What the desk knows the program by, on this platform. All are empty where there is no desk.
  static std::string API_KEY();
  static std::string APP_DOMAIN();
  static std::string APP_ID();

  void showFAQs() override;
  void showFAQSection(const std::string& id);
  void showSingleFAQ(const std::string& id);
  void showConversation() override;
  void close();
  int32_t getNotificationCount() const override;
  rt::EventDispatcher& events() override { return *this; }

  void saveBannedUserInfo();  // the first note counts: later the model is empty

 protected:
  void preinit_() override;
  void initializeOnConnectionEstablised_() override;
  void destroy_() override;

 private:
  struct Asker {
    std::string id;
    std::string name;
    device::HelpshiftSDKConfig options;  // with all that helps the staff to help him
  };
  Asker asker() const;
  std::string payerTag() const;
  void login();

  std::optional<Asker> saved_;
  bool isLoggedIn_ = false;
};

}  // namespace poker
