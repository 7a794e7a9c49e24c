#pragma once

#include "poker/core/service/LoadedData.h"

namespace poker {

// The answer to "/vip/buy".
class BuyVipLoadedData : public LoadedData {
  RT_CLASS(BuyVipLoadedData, LoadedData)
 public:
  bool prolongation = false;  // of a VIP status that he had already
  rt::Value notification;     // which tells the player of it; or nothing

 protected:
  void setData(const core::In& in) override {
    if (!success()) return;
    in("prolongation", prolongation);
    notification = in["notification"].value();
  }
};

}  // namespace poker
