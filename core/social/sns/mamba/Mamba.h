#pragma once

#include "core/social/SNS.h"
#include "runtime/Loop.h"

namespace social {

// The adapter of Mamba, which forgets a login that is silent for long.
class Mamba : public SNS {
  RT_CLASS(Mamba, SNS)
 public:
  using SNS::SNS;
  void destroy() override;

  std::string sessionKey;  // of the login
  std::string partnerURL;  // before the network's pages

 protected:
  void assemble() override;

 private:
  void keepAlive();

  rt::Ref<rt::Timer> alive_;
};

}  // namespace social
