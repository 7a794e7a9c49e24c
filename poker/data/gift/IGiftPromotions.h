#pragma once

#include <string>

namespace poker {

// What gifts have to do with the running promotions.
class IGiftPromotions {
 public:
  virtual bool groupPromoIsLaunched() const { return false; }       // some gifts are sold only then
  virtual void markGiftSent(const std::string& /*prototypeID*/) {}  // tasks may ask for it

 protected:
  ~IGiftPromotions() = default;
};

}  // namespace poker
