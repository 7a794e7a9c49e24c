#pragma once

#include "poker/core/stats/Stats_.h"

namespace poker {

// The statistics of the mobile client, which also count taps and popups.
class Stats : public Stats_ {
  RT_CLASS(Stats, Stats_)
 protected:
  void assemble() override;
};

}  // namespace poker
