#include "poker/data/money/TutorialLessonAward.h"

#include "core/utils/Console.h"

namespace poker {

std::optional<TutorialLessonAward> TutorialLessonAward::from(const core::In& award, int32_t lesson) {
  if (!award.value().map()) {
    core::Console::catchError("pokerDebug");
    return {};
  }
  for (int32_t currency : {MoneyType::CHIPS, MoneyType::RESPECTS, MoneyType::COINS}) {
    const double value = award.get(MoneyType::toString(currency), 0.0);
    if (value != 0) return TutorialLessonAward{.currency = currency, .value = value, .lessonID = lesson};
  }
  return {};
}

}  // namespace poker
