#pragma once

#include "poker/core/account/Respect_.h"

namespace poker {

struct GiveRespect;

// Gives respects from the table and from every popup.
class Respect : public Respect_ {
  RT_CLASS(Respect, Respect_)
 protected:
  void initialize_() override;

 private:
  bool give(const GiveRespect& wish);  // false where there is nobody to get it
};

}  // namespace poker
