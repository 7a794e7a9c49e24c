#pragma once

#include "core/social/SNS.h"
#include "core/social/base/Privileges.h"

namespace social {

// Odnoklassniki asks for no permissions but that to see the player's friends, and has it.
class OdnoklassnikiPrivileges : public Privileges {
  RT_CLASS(OdnoklassnikiPrivileges, Privileges)
 public:
  bool friends() const override { return true; }
};

// The adapter of Odnoklassniki. On a device its dialogs can't open.
class Odnoklassniki : public SNS {
  RT_CLASS(Odnoklassniki, SNS)
 public:
  using SNS::SNS;
  void destroy() override;

  // The keys of the login, which sign each call.
  std::string sessionKey;
  std::string sessionSecretKey;
  std::string accessToken;
  std::string accessTokenSig;
  bool paymentPromoActive = false;

 protected:
  void assemble() override;
};

}  // namespace social
