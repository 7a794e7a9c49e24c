#include "poker/mobile/tables/WeekPriceList.h"

#include <utility>

#include "poker/core/service/Service.h"
#include "poker/data/money/UserMoneyData.h"
#include "poker/data/user/PokerUser.h"
#include "poker/mobile/I.h"
#include "poker/mobile/PopupRouter.h"
#include "poker/mobile/show/Bank.h"
#include "poker/mobile/tables/TournamentEnterRenderer.h"

namespace poker {

void WeekPriceList::assemble() {
  List::assemble();
  setItemRendererType(&TournamentEnterRenderer::classOf());
  setItemHeightDp(31);
  listLayout()->setGapDp(3);
  setIsSelectable(true);
}

void WeekPriceList::setPrices(const WeekConfigurationData::Variants& prices) {
  std::vector<Terms> terms;
  for (const auto& price : prices) {
    terms.emplace_back(price->idx(), price->costValue(), price->costCurrency(), price->value());
  }
  if (terms == std::exchange(terms_, terms)) return;  // the player may have chosen
  setDataProvider(rt::make<ui::ListCollection>(WeekConfigurationData::Variants(prices.rbegin(), prices.rend())));
  deselectAll();
}

bool WeekPriceList::validPriceSelected() const {
  const RoomPlayPriceVariant* price = currentPlayVariant();
  return price && Service::core().me()->money()->validate(MoneyData(price->costCurrency(), price->costValue()),
                                                          Balance::Available);
}

void WeekPriceList::openBank() const {
  const RoomPlayPriceVariant* price = currentPlayVariant();
  ShowBank bank;
  if (price) bank.tab = MoneyType::toString(price->costCurrency());
  I::view->show(bank);
}

}  // namespace poker
