#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "core/data/In.h"
#include "core/social/loader/ServerReply.h"
#include "poker/core/account/LoadUserData.h"
#include "poker/core/account/TopChipsStatisticData.h"
#include "poker/core/service/CoreServiceComponent.h"
#include "poker/events/UserMoneyDataEvent.h"

namespace poker {

class UserAvatarNameCustomizer_;
class XProxyDataEvent;

// Keeps the own player as the game servers know him, and saves what he changes.
//
// While a hand is shown, its result must not be seen in the balance before it has been played: whoever shows it holds
// the updates that concern it back. Each tells the whole balance. So what comes later, such as a purchase, shows at
// once only by what it adds.
class UserUpdate_ : public CoreServiceComponent {
  RT_CLASS(UserUpdate_, CoreServiceComponent)
 public:
  // By a key such as "slots", or by the reason of a payment. Without one everything is dropped.
  void lockServerUpdate(const std::string& owner, const std::string& parameter = GLOBAL);
  void unlockServerUpdate(const std::string& owner);
  void unlockServerUpdate();  // for everybody

  static constexpr const char* HAND_RESULT = "$hand_result";  // the key of what the end of a hand says of the balance
  void showHandResult(const core::In& result);                // while those of later hands are still held back
  double heldBack(int32_t currency) const;                    // what the balance will change by

  UserAvatarNameCustomizer_& customizer() const;  // of the player's name and face

  void setPreferance(const std::string& key, const rt::Value& value);

  // The profile of a user, the own one's gifts included.
  void loadUser(const std::string& id, std::function<void(const rt::Ref<LoadUserData>& answer)> done);
  void loadMyChipsStatistic(std::function<void(const rt::Ref<TopChipsStatisticData>& answer)> done);

 protected:
  void assemble() override;
  void initialize_() override;
  void destroy_() override;

 private:
  static constexpr const char* GLOBAL = "__global";

  using Amounts = UserMoneyDataEvent::Amounts;

  struct Update {
    core::In data;
    int64_t number;   // what has been set since it came must stay
    Amounts changes;  // of the balances
  };

  void onEstablished(XProxyDataEvent& event);
  void onUserUpdate(XProxyDataEvent& event);
  void onHandEnded(XProxyDataEvent& event);
  void onLikes(XProxyDataEvent& event);
  void take(const core::In& data);
  Amounts noteBalances(const core::In& data);  // says what is new
  void apply(const Update& update);
  bool isHeldBack(const core::In& data) const;
  bool isLocked(const std::string& parameter) const;
  template <class Test>
  void applyHeld(Test isFree);
  void savePreferences();
  void restorePreferences();

  std::map<std::string, std::set<std::string>> locks_;  // by owner
  std::vector<Update> held_;
  Amounts balances_;                      // as the servers have told them last
  std::map<std::string, int64_t> setAt_;  // by key: the last update that has set it
  int64_t lastNumber_ = 0;

  rt::Ref<rt::Map> preferences_ = rt::map();       // still to be saved
  std::vector<rt::Ref<rt::Map>> sentPreferences_;  // not answered yet
  rt::Alarm saving_;
};

}  // namespace poker
