#include "poker/data/table/NRoundsTablePrototypeData.h"

#include "poker/data/money/MoneyCollectionData.h"

namespace poker {

double NRoundsTablePrototypeData::bank() const {
  double sum = 0;
  for (const auto& award : awards_) {
    const auto money = award->money() ? award->money()->getFirst() : nullptr;  // it may be a gift or another round
    if (money) sum += money->value();
  }
  return sum;
}

void NRoundsTablePrototypeData::deserialize(const In& in) {
  SitngoTablePrototypeData::deserialize(in);
  in("round", round_);
  in("max_round", roundMax_);
  in("min_start_players", minStartPlayers_);
  if (in.has("place_award")) {
    awards_.clear();
    In places = in["place_award"];
    for (int place = 1; places.has(std::to_string(place)); ++place) {
      awards_.push_back(rt::make<RewardData>());
      places(std::to_string(place), *awards_.back());
    }
  }
  clientPart(in)("downshift", isDownshiftAvailable_);
}

void NRoundsTablePrototypeData::serialize(const Out& out) const {
  SitngoTablePrototypeData::serialize(out);
  out("round", round_);
}

}  // namespace poker
