#pragma once

#include "core/social/opensocial/OpenSocial.h"

namespace social {

// The adapter of the VZ networks.
class VZ : public OpenSocial {
  RT_CLASS(VZ, OpenSocial)
 public:
  using OpenSocial::OpenSocial;

 protected:
  void assemble() override;
  rt::Ref<Users> makeUsers() override;
  rt::Ref<Viral> makeViral() override;
};

}  // namespace social
