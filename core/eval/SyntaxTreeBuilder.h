#pragma once

#include <string_view>

#include "core/eval/SyntaxTreeNode.h"

namespace core::eval {

// Turns a script into a tree. The language looks like C; what it does differently is what its scripts rely on:
//
// - Statements are separated by ";", also after a block in braces. A "," separates them in a text without ";".
// - Operators group to the right: 10 - 5 - 2 is 10 - (5 - 2). The loosest one outside brackets and quotes splits the
//   text; in the order of their binding they are = || && == != >= <= < > + - * / is in.
// - Texts in quotes have no escapes and lose the white space at their ends; an empty one is nothing.
// - "!" takes a single name, text or expression in parentheses.
//
// Every text gives a tree, a list or nothing; only one that is nested too deeply throws a `SyntaxError`.
class SyntaxTreeBuilder {
 public:
  static Syntax build(std::string_view text) { return SyntaxTreeBuilder(0).parce(text); }

 private:
  explicit SyntaxTreeBuilder(int depth) : depth_(depth) {}

  Syntax parce(std::string_view text);
  Syntax inner(std::string_view text) const;  // by a fresh builder
  Syntax scanChain(std::string_view text);
  void readBlock(const Syntax& block);
  void readParentheses(const Syntax& content);
  void readKeyword(char next);
  void flush();
  void makeNode(SyntaxActionType action);

  int depth_;
  std::string word_;
  std::shared_ptr<SyntaxTreeNode> current_;
  SyntaxActionType pending_ = SyntaxActionType::EVAL;
};

}  // namespace core::eval
