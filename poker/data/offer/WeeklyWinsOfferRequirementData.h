#pragma once

#include "poker/data/offer/OfferRequirementData.h"

namespace poker {

// Wins of the weekly tournament, which begin anew with each.
class WeeklyWinsOfferRequirementData : public OfferRequirementData {
  RT_CLASS(WeeklyWinsOfferRequirementData, OfferRequirementData)
 public:
  void setStartValue(double) override {}
  std::string getMediumText(const UserData& user) const override;
};

}  // namespace poker
