#pragma once

#include "poker/core/stats/Stats_.h"

namespace poker {

// The statistics of the mobile client.
class Stats : public Stats_ {
  RT_CLASS(Stats, Stats_)
};

}  // namespace poker
