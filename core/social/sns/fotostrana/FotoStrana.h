#pragma once

#include "core/social/SNS.h"

namespace social {

// The adapter of FotoStrana.
class FotoStrana : public SNS {
  RT_CLASS(FotoStrana, SNS)
 public:
  using SNS::SNS;

 protected:
  void assemble() override;
};

}  // namespace social
