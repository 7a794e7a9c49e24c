#pragma once

#include <optional>

#include "core/l10n/PDateInt.h"
#include "core/unit/IIDUnit.h"
#include "poker/data/gift/GiftVocabulary.h"
#include "poker/data/user/UserAssetData.h"

namespace poker {

class GiftPrototypeData;
class PokerUser;

// A gift that a user holds, or several of one kind that came at once. It dispatches "change" when their number changes.
//
// Its record also tells of its kind, which the universe gets to know as soon as the gift belongs to it.
class GiftData : public UserAssetData, public core::IIDUnit {
  RT_CLASS(GiftData, UserAssetData)
 public:
  const std::string& id() const override { return id_; }
  int32_t count() const { return count_; }
  rt::Ref<GiftPrototypeData> proto() const;  // null while it is unknown
  rt::Ref<GiftPrototypeData> box() const;    // that it came wrapped in, or null
  const std::string& protoID() const { return protoID_; }
  std::string giftName() const;

  // ---- From whom, and what he wrote. Texts for the player are markup.

  rt::Ref<PokerUser> from() const;  // or null
  const std::string& fromUserID() const { return fromUserID_; }
  std::string message() const;
  const std::string& type() const { return type_; }  // a `GiftAccessType`
  bool forAll() const { return forAll_; }            // everybody at the table got one
  bool isNameAcessible() const;                      // whether the player may know the giver
  bool isMessageAcessible() const { return isNameAcessible(); }
  std::string formattedFromHtml() const;
  std::string formattedFromEventHtml() const;

  // ---- When

  double sortOrder() const { return date_; }                                   // epoch seconds
  const std::optional<core::PDateInt>& lifetime() const { return lifetime_; }  // none for one that stays
  std::string formattedDate() const;                                           // empty without a lifetime
  std::string formattedEndDate() const;

  bool abuseSent = false;  // the player has complained about it

 protected:
  void deserialize(const In& in) override;
  void addedToUniverse() override;

 private:
  void introduce(const In& prototype) const;
  std::string receivedFrom(std::string key, const std::string& type) const;

  std::string id_;
  std::string type_ = GiftAccessType::PUBLIC;
  std::string protoID_;
  std::string boxID_;
  rt::Value presenter_;  // as received: a user's object or his id
  std::string fromUserID_;
  std::string message_;
  int32_t count_ = 1;
  double date_ = 0;
  std::optional<core::PDateInt> lifetime_;
  bool forAll_ = false;
  std::optional<In> pending_;         // read outside of the universe
  mutable rt::Weak<PokerUser> from_;  // who may hold gifts of this user, too
};

}  // namespace poker
