#include "poker/data/common/ISortable.h"

#include <cmath>

namespace poker {
namespace {

// Puts numbers before strings, and missing values last.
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

ISortable::Keys ISortable::sortKeys(int32_t field, std::initializer_list<int32_t> further) const {
  Keys keys{getSortFieldValue(field)};
  for (int32_t next : further) {
    if (next != field) keys.push_back(getSortFieldValue(next));
  }
  return keys;
}

bool ISortable::isBefore(const Keys& a, const Keys& b, Order order) {
  int result = compare(a[0], b[0], order);
  for (size_t i = 1; result == 0 && i < a.size(); ++i) result = compare(a[i], b[i], Order::Ascending);
  return result < 0;
}

}  // namespace poker
