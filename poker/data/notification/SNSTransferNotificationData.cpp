#include "poker/data/notification/SNSTransferNotificationData.h"

#include "core/encode/AnyJSON.h"
#include "core/social/Social.h"
#include "core/utils/ArrayUtils.h"
#include "core/utils/Console.h"
#include "poker/data/UniverseData.h"
#include "poker/data/user/PokerUser.h"
#include "runtime/Utf.h"

namespace poker {

void SNSTransferNotificationData::deserialize(const In& in) {
  NotificationData::deserialize(in);
  record_ = in;
  const In sent(data());
  core::log(core::AnyJSON::encode(data()));
  if (sent("status", status_) && status_ == STATUS_CONFIRM) status_ = STATUS_SUGGEST;
  if (sent.has("links")) snsNames_.clear();
  sent["links"].each([this](const In& link) {
    snsNames_.push_back(rt::fromValue<std::string>(link.value().at(0)));
    links_[snsNames_.back()] = rt::fromValue<std::string>(link.value().at(1));
  });
  sent("locked", lockUI_);
  sent("block_bank", lockBank_);
  sent("l10n_ident", textIdent_);
  sent("blocktransfer", noConfirm_);
  if (money_) money_->clear();
  if (sent.has("assets")) {
    if (!money_) money_ = link<MoneyCollectionData>();
    sent("assets", *money_);
  }
  sent("sns_from", donor_);
  if (sent("sns_to", target_) && sent.has("link")) links_[target_] = sent.get("link", "");
  if (texts_) updateArguments();
}

bool SNSTransferNotificationData::aggregate(NotificationData& other) {
  const auto* newer = dynamic_cast<const SNSTransferNotificationData*>(&other);
  if (!newer || newer->id() != id()) return false;
  readExternal(newer->record_);
  return true;
}

// ---- Networks

std::string SNSTransferNotificationData::presentNetwork(bool isThere) const {
  return isThere && universe() ? universe()->social().name() : std::string();
}

std::string SNSTransferNotificationData::donorNetwork() const {
  const bool isStillThere = core::setOf(STATUS_SUGGEST, STATUS_CONFIRM, STATUS_CLOSED).has(status_);
  return donor_.empty() ? presentNetwork(isStillThere) : donor_;
}

std::string SNSTransferNotificationData::targetNetwork() const {
  return target_.empty() ? presentNetwork(status_ == STATUS_WELCOME) : target_;
}

void SNSTransferNotificationData::setDonorNetwork(const std::string& name) {
  donor_ = name;
  if (texts_) updateArguments();
}

void SNSTransferNotificationData::setTargetNetwork(const std::string& name) {
  target_ = name;
  if (texts_) updateArguments();
}

std::string SNSTransferNotificationData::getSnsLink(std::string_view network) const {
  auto link = links_.find(network);
  return link == links_.end() ? std::string() : link->second;
}

// ---- Text

std::string SNSTransferNotificationData::textName(std::string_view name) const {
  constexpr const char* names[] = {"", "suggest", "confirm", "closed", "welcome"};
  const char* status = status_ >= STATUS_SUGGEST && status_ <= STATUS_WELCOME ? names[status_] : "";
  return std::to_string(status_) + "_" + status + "." + std::string(name);
}

ContentData& SNSTransferNotificationData::texts() {
  if (texts_) return *texts_;
  texts_ = rt::make<ContentData>("snsTransfer");
  if (!textIdent_.empty()) texts_->setIdent(textIdent_);
  if (const std::string network = donorNetwork(); !network.empty()) texts_->setLocaleIdent(rt::lowerCase(network));
  updateArguments();
  return *texts_;
}

void SNSTransferNotificationData::updateArguments() {
  const PokerUser* player = universe() ? universe()->god() : nullptr;
  if (player) texts_->setL10nArgs({player->htmlEscapedName(), player->sex(), donor_, target_});
}

}  // namespace poker
