#pragma once

#include "core/social/SNS.h"
#include "core/social/base/Privileges.h"

namespace social {

// What every container lets the game do.
class OpenSocialPrivileges : public Privileges {
  RT_CLASS(OpenSocialPrivileges, Privileges)
 public:
  bool notifications() const override { return true; }
  bool stream() const override { return true; }
  bool friends() const override { return true; }
};

// The base of the networks that run the game as an OpenSocial application in their pages. A network brings its own
// components where the container has something special.
class OpenSocial : public SNS {
  RT_CLASS(OpenSocial, SNS)
 public:
  using SNS::SNS;
  void destroy() override;

  std::string gadgetHost;  // of the container

 protected:
  void assemble() override;
  virtual rt::Ref<Users> makeUsers();
  virtual rt::Ref<Viral> makeViral();
  virtual rt::Ref<Payment> makePayment();
};

}  // namespace social
