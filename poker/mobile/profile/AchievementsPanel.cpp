#include "poker/mobile/profile/AchievementsPanel.h"

#include "core/l10n/L10N.h"
#include "poker/data/achievement/AchievementCollectionData.h"
#include "poker/data/achievement/AchievementType.h"
#include "poker/data/achievement/SpecialAchievementCollectionData.h"
#include "poker/mobile/isLumzo.h"
#include "poker/mobile/profile/AchievementRenderer.h"
#include "ui/controls/VariableSizeListLayout.h"

namespace poker {

AchievementsPanel::AchievementsPanel() : ProfileTab(core::textKey("profile.achievements.nothing")) {}

void AchievementsPanel::assemble() {
  ProfileTab::assemble();
  list_->setListLayout(rt::make<ui::VariableVerticalListLayout>());
  list_->setItemRendererFactory(rt::make<AchievementRendererFactory>());
}

void AchievementsPanel::setUser(const PokerUser& user) {
  ui::ListCollection::Items rows;
  rt::Ref<AchievementSpecialRow> row;
  for (const auto& special : user.specialAchievements()->getAll()) {
    if (!row || row->list.size() == AchievementSpecialRow::LENGTH) {
      row = rt::make<AchievementSpecialRow>();
      rows.insert(rows.begin(), rt::Value(row));
    }
    row->list.push_back(special);
  }
  for (const auto& group : user.achievements()->getAll()) {
    if (isLumzo && group->proto()->id() == AchievementType::TOURN_SITNGO_NROUNDS_WINS) continue;
    if (user.isGod() || !group->doesNotOwningAchievement()) rows.emplace_back(group);
  }
  setRows(std::move(rows));
}

}  // namespace poker
