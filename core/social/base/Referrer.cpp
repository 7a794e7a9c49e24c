#include "core/social/base/Referrer.h"

#include "core/encode/AnyJSON.h"
#include "core/social/Social.h"
#include "core/utils/BaseUtils.h"
#include "core/utils/Hash.h"

using core::log;

namespace social {

// ---- Of the launch

void Referrer::decodeData(const rt::Value& refdata) {
  if (std::exchange(isDecoding_, true)) return;
  if (refdata.isEmpty() || (refdata.isText() && refdata.text()->empty())) {
    log("SocialReferrer: no refdata");
    take(nullptr);
  } else if (const std::string* text = refdata.text()) {
    decoder_ = rt::make<core::Refdata>();
    decoder_->listen(core::RefdataEvent::REFER_DATA_DECODED, this, &Referrer::onDecoded);
    decoder_->decode(*text);
  } else {
    take(refdata);
  }
}

void Referrer::take(const rt::Value& decoded) {
  systemData = decoded.map() ? decoded : rt::Value(rt::map());
  log("REFERRAL REFDATA = " + core::BaseUtils::traceObject(systemData));
  data = systemData["d"];
  if (const rt::Value& user = systemData["p"]; user.toBool()) contextUserID = user.toText();
  Social().async->done(SNS::INIT_ASYNC_REFERRER);
}

// ---- Of posts

std::string Referrer::wrap(const rt::Value& system, const rt::Value& payload) const {
  rt::Ref<rt::Map> whole = core::Hash::merge(nullptr, {system});
  whole->set("p", Social().myself->id());
  if (payload.toBool()) whole->set("d", payload);
  return core::AnyJSON::encode(whole);
}

std::string Referrer::createRefdata(const rt::Value& system, const rt::Value& payload) const {
  return core::Refdata::encode(wrap(system, payload));
}

}  // namespace social
