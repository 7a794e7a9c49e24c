#pragma once

#include "core/social/SNS.h"

namespace social {

// A network without people, for tests of the game: it needs neither a page nor a server, and its start answers at once.
class TestSns : public SNS {
  RT_CLASS(TestSns, SNS)
 public:
  using SNS::SNS;
  void start(const rt::Value& fields = {}) override;

 protected:
  void assemble() override;
};

}  // namespace social
