#pragma once

#include "poker/core/account/Lack_.h"

namespace poker {

// Leads a player who lacks money to the bank.
class Lack : public Lack_ {
  RT_CLASS(Lack, Lack_)
 protected:
  void handleFailedChaseRequest(const MoneyData& price, const std::string& entryPoint) override;
};

}  // namespace poker
