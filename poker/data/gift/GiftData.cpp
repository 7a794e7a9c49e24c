#include "poker/data/gift/GiftData.h"

#include "core/l10n/Locale.h"
#include "poker/data/UniverseData.h"
#include "poker/data/common/IDExtractor.h"
#include "poker/data/gift/GiftPrototypeCollectionData.h"
#include "poker/data/user/PokerUser.h"
#include "poker/data/user/UserCollectionData.h"

namespace poker {

// ---- Type

rt::Ref<GiftPrototypeData> GiftData::proto() const {
  return universe() ? universe()->giftPrototypes()->getByID(protoID_) : nullptr;
}

rt::Ref<GiftPrototypeData> GiftData::box() const {
  return universe() ? universe()->giftPrototypes()->getByID(boxID_) : nullptr;
}

std::string GiftData::giftName() const {
  rt::Ref<GiftPrototypeData> kind = proto();
  std::string name = kind ? kind->name() : std::string();
  return count_ > 1 ? name + " x" + std::to_string(count_) : name;
}

// ---- Sender

rt::Ref<PokerUser> GiftData::from() const {
  rt::Ref<PokerUser> giver = from_.lock();
  if (giver || fromUserID_.empty() || !universe()) return giver;
  UserCollectionData* people = universe()->people();
  giver = people->hasSocialReady(fromUserID_) ? people->getUserByID(fromUserID_) : people->createUser(presenter_);
  from_ = giver;
  return giver;
}

std::string GiftData::message() const {
  rt::Ref<GiftPrototypeData> kind = message_.empty() ? proto() : nullptr;
  if (!kind || kind->predefinedTextIdent().empty()) return message_;
  return core::getLocale("giftText." + kind->predefinedTextIdent(), user() ? user()->sex() : 0);
}

bool GiftData::isNameAcessible() const {
  if (type_ == GiftAccessType::PUBLIC) return true;
  if (type_ == GiftAccessType::PRIVATE && user() && user()->isGod()) return true;
  return universe() && !fromUserID_.empty() && fromUserID_ == universe()->godID();
}

std::string GiftData::receivedFrom(std::string key, const std::string& type) const {
  key += type;
  if (type_ != GiftAccessType::PUBLIC && isNameAcessible()) key += "_extended";
  rt::Ref<PokerUser> giver = isNameAcessible() ? from() : nullptr;
  return core::L10N::make("client", key, giver ? giver->sex() : 0, giver ? giver->htmlEscapedName() : std::string());
}

std::string GiftData::formattedFromHtml() const { return receivedFrom("unit_UserGift_receivedFrom_", type_); }

std::string GiftData::formattedFromEventHtml() const {
  return receivedFrom("unit_UserGift_receivedFromEvent_", forAll_ ? "all" : type_);
}

// ---- Dates

std::string GiftData::formattedDate() const { return lifetime_ ? lifetime_->from.strftime("%d.%m.%Y") : std::string(); }
std::string GiftData::formattedEndDate() const {
  return lifetime_ ? lifetime_->till.strftime("%d.%m.%Y") : std::string();
}

// ---- Reading

void GiftData::introduce(const In& prototype) const {
  GiftPrototypeCollectionData* known = universe()->giftPrototypes();
  std::string id = prototype.get("id", "");
  if (id.empty() || known->has(id)) return;
  auto kind = rt::make<GiftPrototypeData>();
  kind->readExternal(prototype);
  known->addChild(kind);
}

void GiftData::deserialize(const In& in) {
  UserAssetData::deserialize(in);
  in("id", id_);
  if (in.has("type")) type_ = GiftAccessType::toString(in["type"].value());
  in("message", message_);
  in("date", date_);
  double end = in.get("expire_date", 0.0);
  if (in.has("date") && in.has("expire_date")) {
    lifetime_.reset();
    if (date_ && end) lifetime_.emplace(core::PDate(date_), core::PDate(end));
  }
  int32_t count = in.get("count", count_);
  In box = in["data"]["parent"];
  in["gift"]("id", protoID_);
  box("id", boxID_);
  if (in("presenter", presenter_)) {
    fromUserID_ = IDExtractor::get(presenter_);
    from_ = nullptr;
  }
  in("bulk", forAll_);

  if (universe()) {
    introduce(in["gift"]);
    introduce(box);
  } else {
    pending_ = in;
  }
  if (count != std::exchange(count_, count)) dispatch(rt::Event::CHANGE);
}

void GiftData::addedToUniverse() {
  UserAssetData::addedToUniverse();
  if (auto record = std::exchange(pending_, std::nullopt)) readExternal(*record);
}

}  // namespace poker
