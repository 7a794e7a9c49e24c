#include "poker/data/offer/OfferSngWinRequirementData.h"

#include "core/l10n/TextUtil.h"
#include "poker/data/offer/OfferContentData.h"
#include "poker/data/offer/OfferData.h"
#include "poker/data/referral/PlayReferralData.h"
#include "poker/data/referral/ReferralCollectionData.h"
#include "poker/data/table/SitngoTablePrototypeData.h"

namespace poker {

rt::Ref<rt::Map> OfferSngWinRequirementData::getL10NArgsData(const UserData& user) const {
  rt::Ref<rt::Map> all = OfferProgressRequirementData::getL10NArgsData(user);
  const auto& links = offer() ? offer()->content()->referral() : nullptr;
  const rt::Ref<ReferralData> first = links ? links->getFirst() : nullptr;
  const auto* play = dynamic_cast<const PlayReferralData*>(first.get());
  const rt::Ref<TablePrototypeData> group = play ? play->getProto() : nullptr;
  const auto* tables = dynamic_cast<const SitngoTablePrototypeData*>(group.get());
  const std::vector<double> awards = tables ? tables->awardValues() : std::vector<double>();
  const auto shortText = [](double amount) {
    return core::TextUtil::exponentFormat(amount, core::ExponentFormatter::formatBase());
  };
  all->set("sng_award", awards.empty() ? "nope" : shortText(awards.front()));
  all->set("sng_buyin", tables ? shortText(tables->minBuyin()) : "nope");
  return all;
}

}  // namespace poker
