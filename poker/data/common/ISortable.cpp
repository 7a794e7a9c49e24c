#include "poker/data/common/ISortable.h"

#include <cmath>

namespace poker {
namespace {

// Numbers, texts, missing values.
int rankOf(const rt::Value& value) {
  if (value.isText()) return 1;
  return value.isNumber() && !std::isnan(value.toNumber()) ? 0 : 2;
}

int compare(const rt::Value& a, const rt::Value& b, ISortable::Order order) {
  int rank = rankOf(a);
  if (rank != rankOf(b)) return rank < rankOf(b) ? -1 : 1;
  if (rank == 2) return 0;
  auto result = a.order(b);
  int sign = result < 0 ? -1 : result > 0;
  return order == ISortable::Order::Descending ? -sign : sign;
}

}  // namespace

bool ISortable::isBefore(const ISortable& a, const ISortable& b, int32_t field, Order order,
                         std::initializer_list<int32_t> further) {
  int result = compare(a.getSortFieldValue(field), b.getSortFieldValue(field), order);
  for (int32_t next : further) {
    if (result != 0) break;
    if (next != field) result = compare(a.getSortFieldValue(next), b.getSortFieldValue(next), Order::Ascending);
  }
  return result < 0;
}

}  // namespace poker
