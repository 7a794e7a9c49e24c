#pragma once

#include "poker/core/account/Buy_.h"

namespace poker {

// Opens the bank where money lacks, and says where the player can't pay.
class Buy : public Buy_ {
  RT_CLASS(Buy, Buy_)
 protected:
  void assemble() override;
  void initialize_() override;

 private:
  void onUnavailable();
};

}  // namespace poker
