#include "poker/data/offer/WeeklyWinsOfferRequirementData.h"

#include <cmath>

#include "core/l10n/Locale.h"

using core::getLocale;

namespace poker {

std::string WeeklyWinsOfferRequirementData::getMediumText(const UserData& user) const {
  const bool takesPart = !std::isnan(current(user));
  return takesPart ? OfferRequirementData::getMediumText(user) : getLocale("requirement_offer." + type() + ".join");
}

}  // namespace poker
