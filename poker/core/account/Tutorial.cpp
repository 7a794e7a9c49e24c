#include "poker/core/account/Tutorial.h"

#include "core/social/Social.h"
#include "core/social/loader/ServerReply.h"
#include "poker/core/service/Service.h"
#include "poker/data/config/CoreConfig.h"
#include "poker/events/TutorialLessonCompleteEvent.h"

namespace poker {
namespace {

constexpr int32_t MOST_LESSONS = 32;
bool isLesson(int32_t lesson) { return lesson >= 0 && lesson < MOST_LESSONS; }

}  // namespace

void Tutorial::initialize_() {
  CoreServiceComponent::initialize_();
  const core::In lessons = core::In(CoreConfig::START_INFO)["tutorial"];
  lessons["private"]("state", awarded_);
  lessons["awards"].each([this](const core::In& award) {
    awards_.push_back(TutorialLessonAward::from(award, static_cast<int32_t>(awards_.size())));
  });
}

bool Tutorial::awarded(int32_t lesson) const { return isLesson(lesson) && (awarded_ >> lesson & 1) != 0; }

void Tutorial::getAwardForLesson(int32_t lesson) {
  const auto loader = social::Social().load("/user/tutorial/complete", rt::map({{"chapter", lesson + 1}}));
  social::onReply(*loader, bag.whileFull([this, lesson](const social::ServerReply& reply) {
    auto event = rt::make<TutorialLessonCompleteEvent>();
    event->lessonID = lesson;
    event->success = reply && core::In(reply.data).get("status", "") == "success";
    if (event->success) {
      event->award = TutorialLessonAward::from(core::In(reply.data)["award"], lesson);
      if (isLesson(lesson)) awarded_ |= 1U << lesson;
    } else {
      event->errorCode = core::In(reply.data).get("code", "");
    }
    core().dispatchEvent(*event);
  }));
}

}  // namespace poker
