#pragma once

#include "poker/core/service/Initializer_.h"

namespace poker {

// Tells the game host also which device it is, and the gifts which categories the shop shows.
class Initializer : public Initializer_ {
  RT_CLASS(Initializer, Initializer_)
 public:
  Initializer();

 protected:
  void customizeSendStartData(rt::Map& fields) override;
};

}  // namespace poker
