#include "core/unit/BaseUnit.h"

namespace core {

void BaseUnit::assemble() {
  rt::Value data = std::exchange(initial_, {});
  if (!data.toBool()) return;
  setData(data.isText() || data.isNumber() ? rt::Value(rt::map({{"id", data.toText()}})) : data);
}

void BaseUnit::setData(const rt::Value& data) {
  if (const rt::Value& value = data["id"]; !value.isEmpty()) id_ = value.toText();
}

}  // namespace core
