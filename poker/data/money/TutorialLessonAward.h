#pragma once

#include <optional>

#include "core/data/In.h"
#include "poker/data/money/MoneyType.h"

namespace poker {

// What a lesson of the tutorial pays.
struct TutorialLessonAward {
  int32_t currency = MoneyType::CHIPS;
  double value = 0;
  int32_t lessonID = 0;  // from 0
  bool aworded = false;

  // As a server names it: `{"chips": 500}`. None for an empty one; that one is missing is reported.
  static std::optional<TutorialLessonAward> from(const core::In& award, int32_t lesson);
};

}  // namespace poker
