#pragma once

#include "poker/core/service/LoadedData.h"

namespace poker {

// The answer to "/vip/buy".
class BuyVipLoadedData : public LoadedData {
  RT_CLASS(BuyVipLoadedData, LoadedData)
 public:
  using LoadedData::LoadedData;

  bool prolongation = false;  // of a VIP status that he had already

 protected:
  void setData(const core::In& in) override {
    if (success()) in("prolongation", prolongation);
  }
};

}  // namespace poker
