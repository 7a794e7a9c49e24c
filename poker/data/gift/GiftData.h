#pragma once

#include "poker/data/user/UserAssetData.h"

namespace poker {

// A gift that somebody was given, or several of one kind at once.
class GiftData : public UserAssetData {
  RT_CLASS(GiftData, UserAssetData)
 public:
  int32_t count() const { return count_; }

 protected:
  void deserialize(const In& in) override {
    UserAssetData::deserialize(in);
    in("count", count_);
  }

 private:
  int32_t count_ = 1;
};

}  // namespace poker
