#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "runtime/Object.h"

namespace rt {

// A node of an XML document: an element, or a text where the name is empty. Comments and processing instructions are
// not kept.
class XmlNode : public Object {
 public:
  std::string name;
  std::string text;
  std::vector<std::pair<std::string, std::string>> attributes;
  std::vector<Ref<XmlNode>> children;

  bool isText() const { return name.empty(); }
  // Empty where the element has none of that name.
  std::string_view attribute(std::string_view wanted) const;
  // The node as XML.
  std::string toString() const override;
};

class Xml {
 public:
  // The root element; null for what is not well-formed or is nested deeper than any honest document. A bare "&" that
  // begins no reference stands for itself.
  static Ref<XmlNode> parse(std::string_view text);

  // Until somebody switches it off for the whole program, texts lose the white space at their ends, and texts of white
  // space alone are dropped.
  static inline bool ignoreWhitespace = true;
};

}  // namespace rt
