#include "poker/core/table/records/RoundData.h"

namespace poker {

void RoundStartData::setData(const rt::Value& data) {
  BaseUnit::setData(data);
  core::In in(data);
  in("round", round);
  if (round == 0) round = Round::PREFLOP;
  if (data["my_hand"].map()) myHand = rt::make<Hand>(data["my_hand"]);
  if (data["table_cards"].list()) {
    tableCards.emplace();
    in["table_cards"].each([this](const core::In& card) { tableCards->emplace_back(card.value()); });
  }
  in("allin_mode", allInMode);
}

void RoundFinishData::setData(const rt::Value& data) {
  ModelRelatedData::setData(data);
  core::In in(data);
  in("round", round);
  in("nowait", noWait);
  pots->readExternal(in);
  core::In returned = in["return_pot"];
  if (returned.has("pot_id")) {
    addReturn(returned.get("pot_id", -1), returned.value());
  } else {
    returned.eachWithKey([this](const std::string& pot, const core::In& entry) {
      addReturn(rt::fromValue<int32_t>(rt::Value(pot)), entry.value());
    });
  }
}

void RoundFinishData::addReturn(int32_t pot, const rt::Value& data) {
  if (pot >= 0 && pot < POTS && data.map()) {
    returnPots[pot] = rt::make<PotReturnData>(&model(), data);
  } else {
    core::Console::catchError("RoundFinishData: chips come back from pot " + std::to_string(pot));
  }
}

rt::Ref<PotReturnData> RoundFinishData::getReturnDataByPlayerId(std::string_view clientID) const {
  for (const auto& [pot, chips] : returnPots) {
    if (chips->clientID() == clientID) return chips;
  }
  return nullptr;
}

}  // namespace poker
