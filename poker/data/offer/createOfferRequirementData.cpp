#include "poker/data/UniverseFactory.h"
#include "poker/data/offer/OfferSngWinRequirementData.h"
#include "poker/data/offer/OfferUniqueGiftRequirementData.h"
#include "poker/data/offer/WeeklyWinsOfferRequirementData.h"

namespace poker {

rt::Ref<OfferRequirementData> UniverseFactory::createOfferRequirementData(std::string_view type) {
  if (type == RequirementType::TOUR_WEEKLY_WINS) return rt::make<WeeklyWinsOfferRequirementData>();
  if (type == RequirementType::OFFER_UNIQUE_GIFTS) return rt::make<OfferUniqueGiftRequirementData>();
  if (!RequirementType::isOfferProgress(type)) return rt::make<OfferRequirementData>();
  if (type.find("sng_win") != std::string_view::npos) return rt::make<OfferSngWinRequirementData>();
  return rt::make<OfferProgressRequirementData>();
}

}  // namespace poker
