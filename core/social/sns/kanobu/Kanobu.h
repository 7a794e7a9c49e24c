#pragma once

#include "core/social/SNS.h"

namespace social {

// The adapter of Kanobu.
class Kanobu : public SNS {
  RT_CLASS(Kanobu, SNS)
 public:
  using SNS::SNS;

  // From the login. Every call contains the id and is signed with the key.
  std::string sessionKey;
  std::string sessionId;

 protected:
  void assemble() override;
};

}  // namespace social
