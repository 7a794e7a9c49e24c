#include "poker/data/offer/WeeklyWinsOfferRequirementData.h"

#include <cmath>

#include "core/l10n/Locale.h"

using core::getLocale;

namespace poker {

std::string WeeklyWinsOfferRequirementData::getMediumText(const UserData& user) const {
  const bool takesPart = !std::isnan(current(user));
  const std::string invitation = "requirement_offer." + type() + ".join";
  return takesPart ? OfferRequirementData::getMediumText(user) : getLocale(invitation);
}

}  // namespace poker
