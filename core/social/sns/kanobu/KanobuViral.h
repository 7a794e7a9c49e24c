#pragma once

#include "core/social/viral/Viral.h"

namespace social {

// Kanobu only takes requests to friends, and shows no dialog for them.
class KanobuViral : public Viral {
  RT_CLASS(KanobuViral, Viral)
 public:
  static constexpr size_t MAX_ANCHOR_DATA_LENGTH = 512;

 protected:
  void assemble() override;
  void publishRequest(ViralRequest& request) override;
};

}  // namespace social
