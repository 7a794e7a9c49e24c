#include "poker/data/referral/ReferralData.h"

#include "core/utils/ArrayUtils.h"
#include "poker/events/ReferralDataEvent.h"

namespace poker {

ReferralData::ReferralData(std::string kind, std::string user)
    : id_("internalID_" + std::to_string(++lastID_)), type_(std::move(kind)), userID_(std::move(user)) {}

void ReferralData::request_activate() { dispatch<ReferralDataEvent>(ReferralDataEvent::REQUEST_ACTIVATE, true, true); }

std::string ReferralData::getHref() const {
  const Arguments parts = serializeHref();
  return parts.empty() ? "" : "event:" + core::ArrayUtils::join(parts, ";");
}

rt::Ref<ReferralData> ReferralData::clone() const {
  rt::Ref<ReferralData> copy(static_cast<ReferralData*>(classInfo().create().get()));
  if (!data_.isEmpty()) copy->readExternal(data_);
  return copy;
}

const std::string& ReferralData::argument(const Arguments& arguments, size_t index) {
  static const std::string NONE;
  return index < arguments.size() ? arguments[index] : NONE;
}

void ReferralData::deserialize(const In& in) {
  if (in.value().isText()) {
    type_ = *in.value().text();
  } else {
    in("name", type_);
  }
  if (!in("userId", userID_)) in("user", userID_);
  if (Arguments arguments; in("hrefArgs", arguments)) deserializeHref(arguments);
  in("locale_key", localeKey_);
  data_ = in.value();
}

void ReferralData::serialize(const Out& out) const {
  if (!type_.empty()) out("name", type_);
  if (!userID_.empty()) out("userId", userID_);
  if (out.target().map() && out.target().map()->has("href")) out("href", getHref());
}

}  // namespace poker
