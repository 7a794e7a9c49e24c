#include "core/utils/ClassUtils.h"

#include <algorithm>

using namespace rt;

namespace core {

std::string ClassUtils::className(const Value& value, bool full) {
  const Class* type = value.classValue();
  switch (value.type()) {
    case Value::Type::Nothing:
    case Value::Type::Null:
      return "null";
    case Value::Type::Boolean:
      return "Boolean";
    case Value::Type::Number:
      return value.toNumber() == value.toInt() ? "int" : "Number";
    case Value::Type::Text:
      return "String";
    case Value::Type::List:
      return "Array";
    case Value::Type::Map:
      return "Object";
    case Value::Type::Function:
      return "Function";
    case Value::Type::Object:
      type = &Class::of(*value.object());
      break;
    case Value::Type::Class:
      break;
  }
  if (!full) return std::string(type->name());
  std::string name(type->qualifiedName());
  size_t mark = name.find("::");
  return mark == name.npos ? name : name.substr(0, mark) + '.' + name.substr(mark + 2);
}

Ref<Function> ClassUtils::delegate(Ref<Function> function, std::vector<Value> further) {
  return rt::function([function = std::move(function), further = std::move(further)](Arguments arguments) {
    std::vector<Value> all(arguments.begin(), arguments.end());
    all.insert(all.end(), further.begin(), further.end());
    function->call(all);
    return Value();
  });
}

Ref<Function> ClassUtils::redelegate(Ref<Function> function, std::vector<Value> further) {
  return rt::function([function = std::move(function), further = std::move(further)](Arguments) {
    function->call(further);
    return Value();
  });
}

}  // namespace core
