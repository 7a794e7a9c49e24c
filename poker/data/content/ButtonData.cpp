#include "poker/data/content/ButtonData.h"

#include "poker/data/UniverseData.h"
#include "poker/data/content/LocaleData.h"
#include "poker/data/referral/ReferralCollectionData.h"

namespace poker {

void ButtonData::deserialize(const In& in) {
  UniverseAssetDataContainer::deserialize(in);
  description_ = in.value();
  in("bg_ident", bgIdent_);
  closeOnClick_ = in.get("close_on_click", false);
  if (universe()) addedToUniverse();
}

void ButtonData::addedToUniverse() {
  if (referral_) removeChild(referral_.get());
  referral_ = universe()->referral()->buildReferral(description_);
  if (referral_) addChild(referral_);
}

std::string ButtonData::textName() const { return referral_ ? referral_->localeKey() : "button"; }

std::string ButtonData::getLocalization() const {
  const auto* texts = above<ILocale>(*this);
  return texts ? texts->getLocalization(textName()) : std::string();
}

bool ButtonData::hasLocalization() const {
  const auto* texts = above<ILocale>(*this);
  return texts && texts->hasLocalization(textName());
}

}  // namespace poker
