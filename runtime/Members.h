#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/Value.h"

// Members by name on any value: the entries of a map, the elements and the length of a list, the length of a text, the
// described properties, methods and constants of objects and classes. For dotted paths, lists of records and scripts;
// nothing per frame goes this way.
namespace rt {

// For objects that make up their members at run time.
class DynamicMembers {
 public:
  virtual std::vector<std::string> memberNames() const = 0;
  virtual bool hasMember(std::string_view name) const = 0;
  virtual Value member(std::string_view name) const = 0;
  virtual void setMember(std::string_view name, const Value& value) = 0;

 protected:
  ~DynamicMembers() = default;
};

// Nothing where the owner has no such member. A method comes bound to its object, which it keeps alive.
std::optional<Value> member(const Value& owner, std::string_view name);

// False where the owner has no such member, or only for reading. Maps take any name, lists any index below 100000.
bool setMember(const Value& owner, std::string_view name, const Value& value);

}  // namespace rt
