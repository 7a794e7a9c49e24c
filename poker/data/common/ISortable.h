#pragma once

#include <algorithm>
#include <initializer_list>
#include <vector>

#include "runtime/Object.h"
#include "runtime/Value.h"

namespace poker {

// An item of a list that the player can sort. Each list numbers its fields.
class ISortable {
 public:
  virtual rt::Value getSortFieldValue(int32_t field) const = 0;

  enum class Order : bool { Ascending, Descending };

  // By the field, then by the further ones, always ascending. Numbers stand before texts; missing values come last in
  // both directions. Equal items keep their order.
  template <class T>
  static void sort(std::vector<rt::Ref<T>>& items, int32_t field, Order order, std::initializer_list<int32_t> further) {
    std::stable_sort(items.begin(), items.end(),
                     [&](const auto& a, const auto& b) { return isBefore(*a, *b, field, order, further); });
  }

 protected:
  ~ISortable() = default;

 private:
  static bool isBefore(const ISortable& a, const ISortable& b, int32_t field, Order order,
                       std::initializer_list<int32_t> further);
};

}  // namespace poker
