#include "poker/data/content/LayoutContentData.h"

namespace poker {

std::optional<rt::Point> LayoutData::getPointByIdent(std::string_view name) const {
  const rt::Value& entry = getDataByIdent(name);
  if (!entry.list() && !entry.map()) return std::nullopt;
  const auto number = [&](const char* key, size_t place) {
    return In(entry.map() ? entry[key] : entry.at(place)).as<double>().value_or(0);
  };
  return rt::Point{number("x", 0), number("y", 1)};
}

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
