#pragma once

#include <array>

#include "poker/data/collection/CollectionTradeinData.h"
#include "poker/data/common/ISortable.h"
#include "poker/data/proxy/IErrorHandler.h"

namespace poker {

class CollectionData;

// One of the five pieces of a collection, as a user holds it. It dispatches `CollectionDataEvent`s.
class CollectionElementData : public UserAssetData {
  RT_CLASS(CollectionElementData, UserAssetData)
 public:
  explicit CollectionElementData(int32_t index) : index_(index) {}

  int32_t index() const { return index_; }                // from 1
  std::string protoID() const;                            // "COLLECTION_3"
  rt::Ref<CollectionElementPrototypeData> proto() const;  // null while it is unknown
  CollectionData* collection() const;
  std::string name() const override;

  int32_t count() const { return count_; }
  void setCount(int32_t count);

  // ---- Exchanging

  bool tradable() const { return tradable_; }      // it is missing, and another one may be given for it
  rt::Ref<CollectionTradeinData> tradein() const;  // that offers this one, or null
  bool isInTrade() const;                          // the same, also while it is asked for
  // Offers one for the other, which is missing, of the same collection. Throws where that can't be: look before, since
  // pieces come and go. The answer is the running request, if there is one.
  rt::Ref<CollectionTradeinDataCallback> trade(const rt::Ref<CollectionElementData>& receive);

 private:
  friend class CollectionData;
  void tellTrade();

  const int32_t index_;
  int32_t count_ = 0;
  bool tradable_ = false;
  rt::Weak<CollectionTradeinDataCallback> request_;
};

struct CollectionSortFieldType {
  CollectionSortFieldType() = delete;

  enum : int32_t { UNIQUE_COUNT_DESC = 1, TOTAL_COUNT_DESC = 2, LEVEL_ASC = 3, POSITION_ASC = 4 };
};

// What a user holds of one collection.
class CollectionData : public UserAssetDataContainer, public IErrorHandler, public ISortable {
  RT_CLASS(CollectionData, UserAssetDataContainer)
 public:
  const std::string& id() const { return id_; }  // of this user's one
  const std::string& protoID() const { return protoID_; }
  rt::Ref<CollectionPrototypeData> proto() const;  // null while it is unknown
  std::string name() const override;
  std::string getDescription() const;  // how he gets pieces

  std::vector<rt::Ref<CollectionElementData>> getAll() const { return {elements_.begin(), elements_.end()}; }
  rt::Ref<CollectionElementData> getByIndex(int32_t index) const;          // from 1; or null
  rt::Ref<CollectionElementData> getByProtoID(std::string_view id) const;  // of the piece; the same
  int32_t totalCount() const;
  int32_t uniqueCount() const;  // different ones
  bool completed() const { return uniqueCount() == CollectionPrototypeData::ELEMENTS_NUM; }
  bool empty() const { return totalCount() == 0; }

  int32_t conditionCount() const { return conditionCount_; }  // done for the next piece
  int32_t conditionLeft() const;                              // still to be done
  int32_t todayCollectedCount = 0;

  rt::Ref<Callback> sell();  // all five, for the reward; the running request, if there is one

  // ---- Exchanging

  bool tradable() const;  // the player has pieces, lacks some, and no exchange waits
  const rt::Ref<CollectionTradeinData>& tradein() const { return tradein_; }  // that waits, or null
  void setTradein(const rt::Ref<CollectionTradeinData>& tradein);

  rt::Value getSortFieldValue(int32_t field) const override;
  void handleError(const std::string& code, const rt::Value& data) override { announceError(*this, code, data); }

 protected:
  void assemble() override;
  void deserialize(const In& in) override;
  void addedToUniverse() override;

 private:
  friend class CollectionElementData;
  void recount();  // which pieces can be exchanged; before anybody hears of a change

  std::string id_;
  std::string protoID_;
  int32_t conditionCount_ = 0;
  std::array<rt::Ref<CollectionElementData>, CollectionPrototypeData::ELEMENTS_NUM> elements_;
  rt::Ref<CollectionTradeinData> tradein_;
  rt::Weak<Callback> request_;
};

}  // namespace poker
