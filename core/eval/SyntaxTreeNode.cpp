#include "core/eval/SyntaxTreeNode.h"

namespace core::eval {

std::string_view codeOf(SyntaxActionType action) {
  constexpr std::string_view CODES[] = {"prop", "call", "new", "eval", "str", "oper",  "defn", "gdef",      "fnkt",
                                        "retn", "cont", "brk", "not",  "if",  "while", "impt", "defn_type", "fnkt_bld"};
  return CODES[static_cast<size_t>(action)];
}

std::string Syntax::toString() const {
  if (kind == Kind::Text) return *text.text();
  if (kind == Kind::Node) return node->toString();
  if (kind == Kind::None) return "null";
  std::string all;
  for (const Syntax& piece : list) all += (&piece == list.data() ? "" : ",") + piece.toString();
  return all;
}

std::string SyntaxTreeNode::toString() const {
  std::string lines = "{\n\taction: " + std::string(codeOf(action)) + "\n\tsource: " + source.toString() + "\n";
  if (args) lines += "\targs: " + args.toString() + "\n";
  if (expression) lines += "\texpression: " + expression.toString() + "\n";
  return lines + "}";
}

}  // namespace core::eval
