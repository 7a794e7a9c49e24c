#include "poker/mobile/table/scene/PotDisplay.h"

#include <cmath>

#include "core/utils/Console.h"
#include "runtime/Number.h"
#include "ui/controls/PopupNavigator.h"
#include "ui/core/ZeltoUI.h"
#include "ui/scene/Scene.h"

namespace poker {

void PotDisplay::assemble() {
  Group::assemble();
  place({.width = 120});
  add({ui(total_, {.wide = 100}), ui(sidePots_, {.left = 10, .top = 17, .right = 10})});
  info_ = rt::make<MultiPotInfo>();
  hide();
}

void PotDisplay::setGameType(int32_t type) {
  total_->setGameType(type);
  info_->setGameType(type);
}

void PotDisplay::hide() {
  total_->setVisible(false);
  showSidePots(false);
}

void PotDisplay::showSidePots(bool isShown) {
  sidePots_->setVisible(isShown);
  placeAmount();
  setTouchable(isShown);
  if (!isShown) info_->clear();
}

void PotDisplay::makeRoomAbove(bool makes) {
  hasRoomAbove_ = makes;
  placeAmount();
}

void PotDisplay::placeAmount() { total_->setAmountTop(sidePots_->visible() ? -1 : hasRoomAbove_ ? 4 : 1); }

void PotDisplay::setPots(const PotCollectionData::Pots& pots, const std::optional<MultiPotInfo::PotIndexes>& myPots) {
  double total = 0;
  double rake = 0;
  for (const auto& pot : pots) {
    total += pot->value();
    if (!std::isnan(pot->rake())) rake += pot->rake();
  }
  core::log("totalPot = " + rt::numberText(total) + ", totalRake = " + rt::numberText(rake) +
            ", potsCount = " + std::to_string(pots.size()));
  total_->setTotalPot(total);
  total_->setVisible(total > 0);
  const bool hasSidePots = pots.size() > 1 && total > 0;
  if (hasSidePots) {
    sidePots_->setPots(pots);
    info_->setPots(pots, myPots);
  }
  showSidePots(hasSidePots);
}

void PotDisplay::touchBegan() {
  ui::ZeltoUI::instance->scene()->popups()->showTopPopupTopCenter(info_, *total_, {.dy = 16, .boundPadding = -2});
}

}  // namespace poker
