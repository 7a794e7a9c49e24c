#include "poker/data/location/ChaseStateData.h"

#include <stdexcept>

#include "poker/data/location/ChaseUserTargetData.h"
#include "poker/data/location/ChaseVocabulary.h"
#include "poker/events/ChaseStateDataEvent.h"

namespace poker {

UserData* ChaseStateData::targetUser() const {
  const auto* followed = dynamic_cast<const ChaseUserTargetData*>(targetInitial_.get());
  return followed ? followed->user() : nullptr;
}

bool ChaseStateData::isTableTarget() const {
  return entryPoint_ == ChaseEntryPointType::RECOVERY || (target_ && target_->isTableTarget());
}

void ChaseStateData::announce(const char* type, const std::string& lock) {
  dispatch<ChaseStateDataEvent>(type, true, false, this, lock);
}

void ChaseStateData::cancel() { announce(ChaseStateDataEvent::REQUEST_CANCEL); }
void ChaseStateData::pause(const std::string& lock) { announce(ChaseStateDataEvent::REQUEST_PAUSE, lock); }
void ChaseStateData::resume(const std::string& lock) { announce(ChaseStateDataEvent::REQUEST_RESUME, lock); }

void ChaseStateData::markStart(const rt::Ref<ChaseTargetData>& target, const std::string& entryPoint) {
  if (inProgress() || finished()) throw std::logic_error("can't started twice");
  target_ = target;
  addChild(target_);
  targetInitial_ = target->clone();
  addChild(targetInitial_);
  entryPoint_ = entryPoint;
  progress_ = ChaseProgressType::STARTED;
  announce(ChaseStateDataEvent::STARTED);
  announce(ChaseStateDataEvent::PROGRESS_CHANGE);
}

void ChaseStateData::updateProgress(const std::string& progress) {
  if (progress_ == progress) return;
  progress_ = progress;
  announce(ChaseStateDataEvent::PROGRESS_CHANGE);
}

void ChaseStateData::turnTo(const rt::Ref<ChaseTargetData>& target) {
  removeChild(target_.get());
  target_ = target;
  addChild(target_);
}

void ChaseStateData::markComplete(const std::string& result) {
  if (finished()) throw std::logic_error("can't completed twice");
  result_ = result;
  progress_.clear();
  announce(ChaseStateDataEvent::COMPLETED);
}

void ChaseStateData::markError(const std::string& error) {
  if (error_ == error) return;
  error_ = error;
  markComplete(ChaseResultType::ERROR);
}

}  // namespace poker
