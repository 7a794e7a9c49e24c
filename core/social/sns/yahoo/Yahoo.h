#pragma once

#include "core/social/opensocial/OpenSocial.h"

namespace social {

// The adapter of Yahoo.
class Yahoo : public OpenSocial {
  RT_CLASS(Yahoo, OpenSocial)
 public:
  using OpenSocial::OpenSocial;

 protected:
  void assemble() override;
  rt::Ref<Viral> makeViral() override;
  rt::Ref<Payment> makePayment() override;
};

}  // namespace social
