#include "poker/data/offer/OfferRequirementData.h"

#include <cmath>

#include "core/data/common/TokenType.h"
#include "core/l10n/Locale.h"
#include "core/utils/HTMLUtils.h"
#include "poker/data/offer/OfferData.h"
#include "poker/data/user/UserData.h"
#include "runtime/Number.h"

using core::getLocale;

namespace poker {

OfferData* OfferRequirementData::offer() const { return const_cast<OfferData*>(above<OfferData>(*this)); }

// ---- Progress

double OfferRequirementData::done(const UserData& user) const {
  const double done = current(user) - startValue_;
  return done > 0 ? done : 0;
}

// Counts from the start to the first value that fulfils the requirement.
double OfferRequirementData::goal() const {
  const double first =
      value() + (token() == core::TokenType::GREATER ? 1 : 0) - (token() == core::TokenType::LESS ? 1 : 0);
  return first - startValue_;
}

int32_t OfferRequirementData::getUserProgress(const UserData& user) const {
  const double percent = 100 * (current(user) - startValue_) / goal();
  return std::isfinite(percent) ? rt::toInt32(std::floor(percent + 0.5)) : 0;
}

// ---- Text

std::string OfferRequirementData::getText(const UserData& user) const {
  std::string key = "requirement_offer." + type();
  if (type() == RequirementType::REQUEST_ACTION) key += "." + rt::numberText(value());
  return getLocale(key, goal() - done(user), current(user) != 0, user.sex(), core::HTMLUtils::escape(user.name()),
                   goal());
}

std::string OfferRequirementData::getMediumText(const UserData& user) const {
  const std::string key = "requirement_offer." + type() + ".medium";
  return getLocale(key, std::max(goal() - done(user), 0.0), done(user), goal());
}

std::string OfferRequirementData::getShortText(const UserData& user) const {
  return rt::numberText(done(user)) + "/" + rt::numberText(goal());
}

rt::Ref<rt::Map> OfferRequirementData::getL10NArgsData(const UserData& user) const {
  return rt::map({{"goal", goal()}, {"progress", done(user)}, {"current", current(user)}});
}

}  // namespace poker
