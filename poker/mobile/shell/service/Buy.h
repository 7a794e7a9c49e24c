#pragma once

#include "poker/core/account/Buy_.h"

namespace poker {

// Opens the bank where money lacks.
class Buy : public Buy_ {
  RT_CLASS(Buy, Buy_)
};

}  // namespace poker
