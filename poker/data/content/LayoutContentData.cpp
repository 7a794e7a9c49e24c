#include "poker/data/content/LayoutContentData.h"

#include "poker/data/UniverseData.h"
#include "poker/data/referral/ReferralCollectionData.h"

namespace poker {

rt::Point LayoutData::getPointByIdent(std::string_view name) const {
  const rt::Value& entry = getDataByIdent(name);
  return {In(entry.at(0)).as<double>().value_or(0), In(entry.at(1)).as<double>().value_or(0)};
}

// ---- Buttons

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

// ---- Content

void LayoutContentData::readContent(const In& in) {
  ContentData::readContent(in);
  if (in.has("referral")) readReferral(in);
  if (in.has("layout")) {
    layout_ = rt::make<LayoutData>();
    in("layout", *layout_);
  }
  in("close_button", closeButton_);
  if (in.has("buttons")) readButtons(in["buttons"]);
}

void LayoutContentData::readReferral(const In& in) {
  if (referral_) removeChild(referral_.get());
  referral_ = rt::make<ReferralCollectionData>();
  in.read(*referral_);
  addChild(referral_);
}

void LayoutContentData::readButtons(const In& in) {
  for (const auto& former : std::exchange(buttons_, {})) removeChild(former.get());
  in.each([this](const In& description) {
    auto button = rt::make<ButtonData>();
    description.read(*button);
    buttons_.push_back(button);
    addChild(button);
  });
}

}  // namespace poker
