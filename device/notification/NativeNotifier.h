#pragma once

#include <string>

#include "device/ane/ANE.h"
#include "device/notification/NativeNotification.h"
#include "device/notification/NativeNotificationEvent.h"
#include "device/notification/RemoteNotifier.h"

namespace core {
class RefdataEvent;
}

namespace device {

// Local notifications, and what a push brings: the token under which the servers reach this device, and the data of the
// notification that the player tapped. `AirApplication::notifier` is the only one.
//
// Tapped data wait here as a text until the next request for the start-up info takes them along. Where the application
// comes back from the background they are decoded and announced as `NativeNotificationEvent::NOTIFICATION`.
class NativeNotifier : public ANE {
  RT_CLASS(NativeNotifier, ANE)
 public:
  // ---- Local ones

  void createNotification(const NativeNotification& notification);
  // After the delay in milliseconds. Gives the id to cancel it by, which iOS doesn't have: there it is 0.
  int sendLocalNotification(const std::string& title, const std::string& message, const std::string& extra,
                            double delay);
  void cancelNotification(int id);

  // ---- Pushes

  int enabledRemoteNotificationTypes();
  void registerForRemoteNotifications(int types = 0);                       // bits of `NativeNotification`; 0 is all
  RemoteNotifier* remoteNotifier() const { return remoteNotifier_.get(); }  // iOS only

  std::string launchData();      // of the notification that opened the application
  std::string lastNotifyData();  // the same, or what a push brought since
  void setLastNotifyData(const std::string& data);
  bool hasNotifyData() const { return !notifyData_.empty(); }
  std::string take();                      // for whoever acts on it: nobody else will
  void giveBack(const std::string& data);  // nothing has come of it; a newer one counts instead
  // For whoever has begun to listen: what was tapped while nobody did.
  void announce();

  // Each launch calls it: the former one has taken all listeners from the application's dispatcher.
  void hearApplication();

 protected:
  void assemble() override;
  rt::Value emucall(std::string_view function, rt::Arguments arguments) override;

 private:
  rt::Value callForLaunch(const char* function);

  void onRemoteToken(RemoteNotificationEvent& event);
  void onRemoteFailure(RemoteNotificationEvent& event);
  void onRemoteNotification(RemoteNotificationEvent& event);
  void onForeground();
  void onBackground();
  void processNotification(const std::string& data);
  void onDecoded(core::RefdataEvent& event);

  rt::Ref<RemoteNotifier> remoteNotifier_;
  std::string notifyData_;
  int64_t foregroundTime_ = 0;
  int64_t backgroundTime_ = 0;
};

}  // namespace device
