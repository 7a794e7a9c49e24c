#pragma once

#include <map>
#include <string>

#include "core/data/In.h"
#include "core/unit/IIDUnit.h"
#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

class XProxyDataEvent;

// Gives the player's respects to others. His balance falls at once; what he gives within a second goes out together,
// one message for each player.
class Respect_ : public CoreServiceComponent {
  RT_CLASS(Respect_, CoreServiceComponent)
 public:
  // No more than he has. A bulk one went to everybody at once.
  void send(const std::string& userID, int32_t amount = 1, bool isBulk = false);
  void send(const core::IIDUnit& user, int32_t amount = 1, bool isBulk = false) { send(user.id(), amount, isBulk); }

 protected:
  void initialize_() override;
  void destroy_() override;
  virtual void sent(const std::string& /*userID*/, int32_t /*amount*/) {}  // one message
  int32_t waiting() const;                                                 // all that is still to be sent

 private:
  void flush();
  void keepBack(const core::In& user);
  void onUserUpdate(XProxyDataEvent& event);
  void onEstablished(XProxyDataEvent& event);
  void onLimit(XProxyDataEvent& event);

  struct Present {
    int32_t amount = 0;
    bool isBulk = false;
  };
  std::map<std::string, Present> waiting_;  // by user
  rt::Alarm flushing_;
};

}  // namespace poker
