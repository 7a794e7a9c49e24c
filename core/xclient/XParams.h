#pragma once

#include <string>

#include "runtime/Class.h"

namespace core {

// The parameters of one socket client.
class XParams : public rt::Object {
 public:
  std::string connectAuth;                    // the credential
  rt::Ref<rt::Map> connectExtra = rt::map();  // what else the authorisation says
  rt::Ref<rt::Map> selectBackendQuery;        // fields of the backend's lookup
  const rt::Class* clientClass = nullptr;     // the record of the signed-in client; null means `Client`

  int tracePacketLimit = 1000;       // characters of a received frame in the log; 0 logs it whole
  int tracePacketProcessTime = 100;  // milliseconds from which processing is logged
  int tracePacketParseTime = 20;     // milliseconds above which parsing is logged

  bool isMainClient() const { return isMainClient_; }
  bool isMainClientSet() const { return isMainClientSet_; }
  void setIsMainClient(bool value) {
    isMainClient_ = value;
    isMainClientSet_ = true;
  }

  // Ask the server to recover the former session.
  bool requestRecoverOnAuth() const { return requestRecoverOnAuth_; }
  void setRequestRecoverOnAuth(bool value) {
    requestRecoverOnAuth_ = value;
    requestRecoverOnAuthSet_ = true;
  }

  // Takes over what the other one sets; trace limits and the choice of the main client stay.
  void merge(const XParams& other);

 private:
  bool isMainClient_ = false;
  bool isMainClientSet_ = false;
  bool requestRecoverOnAuth_ = false;
  bool requestRecoverOnAuthSet_ = false;
};

}  // namespace core
