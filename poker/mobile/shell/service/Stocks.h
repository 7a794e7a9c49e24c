#pragma once

#include "poker/core/promotion/Stocks_.h"

namespace poker {

// Shows the running promotions.
class Stocks : public Stocks_ {
  RT_CLASS(Stocks, Stocks_)
};

}  // namespace poker
