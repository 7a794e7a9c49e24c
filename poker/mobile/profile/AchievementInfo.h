#pragma once

#include "poker/data/achievement/AchievementData.h"
#include "poker/mobile/controls/pictures/AchievementIcon.h"
#include "poker/mobile/controls/popups/InfoPopup.h"
#include "poker/mobile/controls/popups/MobilePopup.h"
#include "poker/mobile/show/Profile.h"

namespace poker {

// A bubble beside a row: what the next level asks for, how far the player is and what it brings.
class AchievementInfo : public InfoPopup {
  RT_CLASS(AchievementInfo, InfoPopup)
 public:
  explicit AchievementInfo(const AchievementData& level) : level_(const_cast<AchievementData*>(&level)) {}

 private:
  void assemble() override;

  const rt::Ref<AchievementData> level_;
};

// A medal, large, with the reason for which it was given.
class AchievementPopup : public MobilePopup {
  RT_CLASS(AchievementPopup, MobilePopup)
 public:
  void init(const ShowAchievement& request);
  bool closeOnTouch() const override { return true; }

 private:
  void assemble() override;

  rt::Ref<ui::Label> name_;
  rt::Ref<ui::Label> description_;
  rt::Ref<AchievementIcon> medal_;
};

}  // namespace poker
