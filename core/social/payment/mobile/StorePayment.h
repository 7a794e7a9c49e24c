#pragma once

#include "core/social/payment/mobile/MobilePayment.h"

namespace social {

// Base class of the stores' gateways. Owns the store's native module, whose interface is `Store`.
template <class Store>
class StorePayment : public MobilePayment {
 public:
  StorePayment(std::string gatewayID, const rt::Value& store) : MobilePayment(std::move(gatewayID)), module_(store) {}
  void destroy() override {
    MobilePayment::destroy();
    store_->destroy();
  }

  std::string provider() const override { return id; }
  void buy(const rt::Ref<PaymentItem>& item) override { requestPayment(item); }  // the server first, then the store

 protected:
  void requestSKUData(const std::vector<std::string>& ids) override { store_->requestProductData(ids); }

 private:
  const rt::Value module_;

 protected:
  Store* const store_ = module_.template as<Store>();
};

}  // namespace social
