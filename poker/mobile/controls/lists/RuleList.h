#pragma once

#include <string>

#include "ui/scene/VGroup.h"

namespace poker {

// Small lines below one another, each behind an arrow that points at where it begins.
class RuleList : public ui::VGroup {
  RT_CLASS(RuleList, VGroup)
 public:
  explicit RuleList(int32_t lineWidth) : lineWidth_(lineWidth) {}

  void addRule(const std::string& text);

 private:
  void assemble() override;

  const int32_t lineWidth_;  // dp
};

}  // namespace poker
