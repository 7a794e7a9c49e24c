#pragma once

#include <optional>
#include <vector>

#include "poker/core/service/CoreServiceComponent.h"
#include "poker/data/money/TutorialLessonAward.h"

namespace poker {

// What the lessons of the tutorial pay, and whom they have paid. Lessons count from 0.
class Tutorial : public CoreServiceComponent {
  RT_CLASS(Tutorial, CoreServiceComponent)
 public:
  using Awards = std::vector<std::optional<TutorialLessonAward>>;

  const Awards& awards() const { return awards_; }  // by lesson
  bool awarded(int32_t lesson) const;
  bool isRunning() const { return false; }  // the service has no lessons of its own

  void getAwardForLesson(int32_t lesson);  // the answer is a `TutorialLessonCompleteEvent`

 protected:
  void initialize_() override;

 private:
  Awards awards_;
  uint32_t awarded_ = 0;  // a bit for each lesson
};

}  // namespace poker
