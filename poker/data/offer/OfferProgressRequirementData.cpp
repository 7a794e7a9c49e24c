#include "poker/data/offer/OfferProgressRequirementData.h"

#include "poker/data/offer/OfferContentData.h"
#include "poker/data/offer/OfferData.h"
#include "runtime/Text.h"

namespace poker {

std::string OfferProgressRequirementData::progressIdent() const {
  std::string_view rest = type();
  rt::cutPart(rest, '.');
  return std::string(rt::cutPart(rest, '.'));
}

void OfferProgressRequirementData::deserialize(const In& in) {
  OfferRequirementData::deserialize(in);
  if (in.noted(PROGRESS).isNothing()) return;
  std::string_view name = type();
  rt::cutPart(name, '.');
  const rt::Value told = in.noted(PROGRESS)[name];
  const rt::Value former = std::exchange(progressValue_, told.toBool() ? told : 0);
  updateProgressValue();
  if (progressValue_ != former) dispatch(rt::Event::CHANGE);
}

std::optional<double> OfferProgressRequirementData::extractCustomPropertyValue(const UserData&) const {
  return progressValue_.toNumber();
}

std::string OfferProgressRequirementData::getText(const UserData& user) const {
  return offer() ? offer()->content()->getLocalization("text", done(user), goal(), "---") : "";
}

std::string OfferProgressRequirementData::getMediumText(const UserData& user) const {
  return offer() ? offer()->content()->getLocalization("progress", done(user), goal(), "---") : "";
}

}  // namespace poker
