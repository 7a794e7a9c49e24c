#pragma once

#include <string>
#include <vector>

#include "core/unit/IIDUnit.h"
#include "poker/data/referral/ReferralType.h"
#include "poker/data/tree/UniverseAssetData.h"

namespace poker {

// A link into the game: a place or an action, with all that is needed to get there. Each kind that has more than a name
// has a subclass. In texts it is a href such as "event:table;12-3;r1".
//
// Reading throws for what can't be a link; `ReferralCollectionData` reports that and makes none.
class ReferralData : public UniverseAssetData, public core::IIDUnit {
  RT_CLASS(ReferralData, UniverseAssetData)
 public:
  explicit ReferralData(std::string kind = {}, std::string user = {});

  const std::string& id() const override { return id_; }
  const std::string& type() const { return type_; }  // a `ReferralType`
  void setType(std::string type) { type_ = std::move(type); }
  const std::string& userID() const { return userID_; }  // whom it is about, or who sent it
  void setUserID(std::string id) { userID_ = std::move(id); }
  virtual std::string localeKey() const { return localeKey_.empty() ? type_ : localeKey_; }  // the name of its text
  rt::Value entryPoint;  // how the player came upon it

  void request_activate();  // as long as nobody listens, nothing happens

  std::string getHref() const;          // empty for kinds that stand in no text
  rt::Ref<ReferralData> clone() const;  // reads the same data anew

 protected:
  using Arguments = std::vector<std::string>;  // of a href; `argument` gives an empty text for missing ones
  static const std::string& argument(const Arguments& arguments, size_t index);
  virtual void deserializeHref(const Arguments&) {}
  virtual Arguments serializeHref() const { return {}; }  // with the type before them; empty for no href

  void deserialize(const In& in) override;
  void serialize(const Out& out) const override;

 private:
  static inline int32_t lastID_ = 0;

  std::string id_;
  std::string type_;
  std::string userID_;
  std::string localeKey_;
  rt::Value data_;
};

}  // namespace poker
