#pragma once

#include <string>
#include <vector>

#include "runtime/Value.h"

namespace poker {

class StockContentData;

// Whoever tells the player's friends of a promotion.
class IStockPosts {
 public:
  // The command that does it, or null.
  virtual rt::Ref<rt::Object> postStock(const StockContentData&, const std::string&, const std::vector<rt::Value>&) {
    return nullptr;
  }

 protected:
  ~IStockPosts() = default;
};

}  // namespace poker
