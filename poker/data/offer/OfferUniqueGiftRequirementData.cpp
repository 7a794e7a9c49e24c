#include "poker/data/offer/OfferUniqueGiftRequirementData.h"

#include <algorithm>

#include "poker/data/UniverseData.h"
#include "poker/data/gift/ShopData.h"
#include "poker/data/offer/OfferContentData.h"
#include "poker/data/offer/OfferData.h"

namespace poker {

bool OfferUniqueGiftRequirementData::checkGiftSent(const std::string& giftID) const {
  const auto found = sent_.find(giftID);
  return found != sent_.end() && found->second > 0;
}

void OfferUniqueGiftRequirementData::markGiftSent(const std::string& giftID) {
  if (!offer() || offer()->state() != OfferStateType::ACTIVE || !wanted_.contains(giftID)) return;
  ++sent_[giftID];
  count();
  updateMarks();
}

void OfferUniqueGiftRequirementData::deserialize(const In& in) {
  OfferProgressRequirementData::deserialize(in);
  const std::string name = progressIdent();
  In(in.noted(PROGRESS_TRIGGERS)).each([&](const In& trigger) {
    if (trigger.get("name", "") != name) return;
    clearMarks();
    wanted_.clear();
    trigger["values"].eachWithKey([this](const std::string& giftID, const In&) { wanted_.insert(giftID); });
  });
  updateMarks();
}

void OfferUniqueGiftRequirementData::updateProgressValue() {
  sent_.clear();
  In(progressValue()).eachWithKey([this](const std::string& giftID, const In& times) {
    sent_[giftID] = times.as<int32_t>().value_or(0);
  });
  count();
}

void OfferUniqueGiftRequirementData::count() {
  const auto number =
      static_cast<int32_t>(std::ranges::count_if(sent_, [](const auto& one) { return one.second != 0; }));
  if (std::exchange(sentCount_, number) != number) dispatch(rt::Event::CHANGE);
}

std::optional<double> OfferUniqueGiftRequirementData::extractCustomPropertyValue(const UserData& user) const {
  const bool isOurs = type() == RequirementType::OFFER_UNIQUE_GIFTS;
  return isOurs ? sentCount_ : OfferProgressRequirementData::extractCustomPropertyValue(user);
}

void OfferUniqueGiftRequirementData::addedToUniverse() {
  if (offer()) bag().listen(offer(), rt::Event::CHANGE, this, &OfferUniqueGiftRequirementData::updateMarks);
  bag().listen(universe()->shop(), rt::Event::CHANGE, this, &OfferUniqueGiftRequirementData::updateMarks);
  updateMarks();
}

void OfferUniqueGiftRequirementData::removedFromUniverse() { clearMarks(); }

void OfferUniqueGiftRequirementData::clearMarks() {
  for (const auto& giftID : wanted_) mark(giftID, false);
}

void OfferUniqueGiftRequirementData::updateMarks() {
  const bool isActive = offer() && offer()->state() == OfferStateType::ACTIVE;
  for (const auto& giftID : wanted_) mark(giftID, isActive && !checkGiftSent(giftID));
}

void OfferUniqueGiftRequirementData::mark(const std::string& giftID, bool isMissing) {
  const rt::Ref<ShopItemData> item = universe() ? universe()->shop()->getItemByProtoID(giftID) : nullptr;
  if (!item) return;
  item->promoIconData = isMissing ? rt::Value(rt::list({sentCount_, value()})) : rt::Value();
  item->setPromoIconIdent(isMissing ? offer()->content()->iconIdent() : "");
}

}  // namespace poker
