#include "poker/data/stock/StarsNroundsData.h"

#include <cmath>

#include "poker/data/UniverseData.h"
#include "poker/data/config/ConfigurationData.h"
#include "poker/data/stock/TournPackContentData.h"
#include "poker/data/table/SNGResultData.h"

namespace poker {

void StarsNroundsData::setStars(double stars) {
  if (stars == stars_) return;
  starsLastValue_ = rt::toInt32(std::isnan(stars_) ? stars : stars_);
  stars_ = stars;
  updateEntryType();
  dispatch(rt::Event::CHANGE);
}

bool StarsNroundsData::freeEntry() const {
  return !(stars_ > 0) && universe() && universe()->config()->nroundsFreeEnter;
}

bool StarsNroundsData::handleResult(ITournamentResult& result) {
  if (!validateResult(result)) return false;
  if (const int32_t won = static_cast<const SNGResultData&>(result).starsNum; stars_ < won) setStars(won);
  return NroundsData::handleResult(result);
}

std::string StarsNroundsData::makeText(std::string_view name, rt::Arguments arguments) const {
  if (const auto* pack = above<TournPackContentData>(*this)) {
    setL10nArgsHash(rt::map({{"all_stars", pack->getStars()}, {"max_stars", pack->getStarsMax()}}));
  }
  return NroundsData::makeText(name, arguments);
}

}  // namespace poker
