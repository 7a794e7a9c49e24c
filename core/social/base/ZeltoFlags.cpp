#include "core/social/base/ZeltoFlags.h"

namespace social {

namespace {

const core::BitData::Fields& fields() {
  static const auto fields = core::BitData::makeMap(
      {"likes", 1, "unsubscribed", 1, "sex", 2, "ilocale", 9, "solvency", 4, "stub", 32, "visits", 14});
  return fields;
}

}  // namespace

ZeltoFlags::ZeltoFlags(const rt::Value& value) : BitData(value, fields()) {}

}  // namespace social
