#include "poker/data/achievement/AchievementData.h"

#include "core/l10n/Locale.h"
#include "core/l10n/TextUtil.h"
#include "core/utils/ArrayUtils.h"
#include "poker/data/user/UserData.h"
#include "poker/events/AchievementDataEvent.h"

namespace poker {

using core::TextUtil;

// ---- AchievementData

AchievementGroupData* AchievementData::group() const { return static_cast<AchievementGroupData*>(parent()); }

rt::Ref<AchievementData> AchievementData::getNext() const {
  return group() ? group()->getByIndex(proto_->index() + 1) : nullptr;
}

double AchievementData::userValue() const { return user() && group() ? group()->proto()->getValue(*user()) : 0; }

std::string AchievementData::getTextProgress(std::string_view name) const {
  const double value = user() && group() ? group()->proto()->getProgressValue(*user()) : 0;
  return getLocalization(name, TextUtil::currencyFormat(value), TextUtil::currencyFormat(targetValue()));
}

std::string AchievementData::getTextAward(std::string_view name, std::string_view separator) const {
  rt::Ref<MoneyCollectionData> reward = user() ? proto_->getRewardWithBonus(*user()) : nullptr;
  if (!reward) return {};
  std::vector<std::string> lines;
  for (const auto& amount : reward->getAll()) {
    const std::string key = name.empty() ? "award." + MoneyType::toString(amount->currency()) : std::string(name);
    lines.push_back(getLocalization(key, TextUtil::currencyFormat(amount->value())));
  }
  return core::ArrayUtils::join(lines, separator);
}

std::string AchievementData::getIconIdent(int32_t size) const {
  return proto_->id() + "_" + std::to_string(proto_->index()) + "_" + std::to_string(size);
}

// ---- AchievementGroupData

void AchievementGroupData::assemble() {
  UserAssetDataContainer::assemble();
  for (const auto& level : proto_->getAll()) addChild(rt::make<AchievementData>(level));
}

rt::Ref<AchievementData> AchievementGroupData::getByIndex(int32_t index) const {
  return rt::Ref<AchievementData>(static_cast<AchievementData*>(getChildAt(index - 1).get()));
}

rt::Ref<AchievementData> AchievementGroupData::resolveValue(double value) const {
  rt::Ref<AchievementPrototypeData> level = proto_->resolveValue(value);
  return level ? getByIndex(level->index()) : nullptr;
}

rt::Value AchievementGroupData::getSortFieldValue(int32_t field) const {
  switch (field) {
    case AchievementSortFieldType::MAX_LEVEL_DESC:
      return -reached_;
    case AchievementSortFieldType::ID_ASC:
      return In(proto_->id()).as<int32_t>().value_or(0);
    case AchievementSortFieldType::IS_NEW_DESC:
      return proto_->isNew() ? -1 : 0;
    case AchievementSortFieldType::PROTO_SORT_ORDER_ASC:
      return proto_->sortOrder();
    default:
      return {};
  }
}

// ---- Progress

void AchievementGroupData::addedToUniverse() {
  UserAssetDataContainer::addedToUniverse();
  if (!user()) return;
  reach();
  tracker_ = rt::make<RequirementTracker>(rt::Ref<UserData>(user()));
  if (auto next = inProgressAchievement()) tracker_->setRequirement(next->proto()->requirement());
  tracker_->listen(rt::Event::CHANGE, this, &AchievementGroupData::onProgress);
}

void AchievementGroupData::removedFromUniverse() {
  tracker_ = nullptr;
  UserAssetDataContainer::removedFromUniverse();
}

void AchievementGroupData::reach() {
  using State = AchievementStateType;
  rt::Ref<AchievementPrototypeData> highest = proto_->resolveValue(proto_->getValue(*user()));
  reached_ = highest ? highest->index() : 0;
  std::vector<rt::Ref<AchievementData>> changed;
  for (const auto& level : getAll()) {
    const int32_t ahead = level->proto()->index() - reached_;
    const State state = ahead < 0    ? State::RECEIVED
                        : ahead == 0 ? State::CURRENT
                        : ahead == 1 ? State::IN_PROGRESS
                                     : State::LOCKED;
    if (std::exchange(level->state_, state) != state) changed.push_back(level);
  }
  if (!tracker_) return;  // these are the initial states, not changes
  for (const auto& level : changed) {
    level->dispatch<AchievementDataEvent>(AchievementDataEvent::GRADE_STATE_CHANGE, true);
  }
}

void AchievementGroupData::onProgress() {
  rt::Ref<AchievementData> next = inProgressAchievement();
  if (next && tracker_->isCompleted()) {
    reach();
    next = inProgressAchievement();
    tracker_->setRequirement(next ? next->proto()->requirement() : nullptr);
  }
  if (next) next->dispatch<AchievementDataEvent>(AchievementDataEvent::PROGRESS_CHANGE, true);
}

}  // namespace poker
