#pragma once

#include "poker/core/account/Buy_.h"
#include "poker/core/service/CoreServiceComponentCollection.h"
#include "poker/mobile/shell/service/Lack.h"

namespace poker {

// Opens the bank where money lacks.
class Buy : public Buy_ {
  RT_CLASS(Buy, Buy_)
 protected:
  void assemble() override {
    Buy_::assemble();
    subcomponents().add<Lack>();
  }
};

}  // namespace poker
