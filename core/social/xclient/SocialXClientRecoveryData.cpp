#include "core/social/xclient/SocialXClientRecoveryData.h"

#include "core/utils/Hash.h"

namespace social {

SocialXClientRecoveryData::SocialXClientRecoveryData(const rt::Value& data) {
  if (!data.map()) return;
  data_ = core::Hash::merge(nullptr, {data});
  const rt::Value* backend = data_->find("backend");
  if (!backend) return;
  backendID = rt::fromValue<std::string>(*backend);
  extra = export_();
  extra->erase("backend");
}

rt::Ref<rt::Map> SocialXClientRecoveryData::export_() const { return core::Hash::merge(nullptr, {data_}); }

}  // namespace social
