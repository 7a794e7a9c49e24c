#include "poker/core/account/Buy_.h"

#include <cmath>

#include "core/social/Social.h"
#include "poker/core/service/CoreServiceComponentCollection.h"
#include "poker/core/service/Service.h"
#include "poker/core/stats/Stats_.h"
#include "poker/data/UniverseData.h"
#include "poker/data/config/ConfigurationData.h"
#include "poker/data/config/CoreConfig.h"
#include "poker/data/money/MoneyType.h"
#include "poker/data/proxy/XProxyData.h"
#include "poker/data/user/PokerUser.h"
#include "poker/data/user/UserStatistics.h"
#include "poker/events/BuyEvent.h"

namespace poker {

void Buy_::assemble() {
  CoreServiceComponent::assemble();
  subcomponents().add<Lack_>();
}

Lack_* Buy_::lack() const { return subcomponents().get<Lack_>(); }

double Buy_::chipsForCoins(double coins) { return std::floor(coins / CoreConfig::CHIP_COST + 0.5); }
double Buy_::respectsForCoins(double coins) { return std::floor(coins / CoreConfig::RESP_COST + 0.5); }

double Buy_::getExchangeValue(int32_t currency, double coins) {
  switch (currency) {
    case MoneyType::COINS:
      return coins;
    case MoneyType::RESPECTS:
      return respectsForCoins(coins);
    case MoneyType::CHIPS:
      return chipsForCoins(coins);
    default:
      return std::numeric_limits<double>::quiet_NaN();
  }
}

void Buy_::buyChipsForCoins(double coins) { exchange("buy_chips", MoneyType::CHIPS, coins); }
void Buy_::buyRespectsForCoins(double coins) { exchange("buy_respects", MoneyType::RESPECTS, coins); }

void Buy_::exchange(const char* command, int32_t currency, double coins) {
  xproxy()->call(command, rt::map({{"coins", coins}}));
  core().stats()->factory().exchangeCoinsInitiate(MoneyType::toString(currency), coins)->send();
}

void Buy_::buy(const rt::Ref<social::PaymentItem>& item) {
  const auto& payment = social::Social().payment;
  if (!payment) return;
  const std::string currency = MoneyType::isValid(item->productID()) ? item->productID() : "";
  core().stats()->factory().buyCurrencyInitiate(currency, item->quantity(), item->price)->send();
  payment->buy(item);
}

void Buy_::loadInfo(Force force) {
  if (isLoading_) return;
  if (infoLoaded_ && force == Force::No) return core().dispatch<BuyEvent>(BuyEvent::INFO_LOADED);
  const auto& payment = social::Social().payment;
  if (!payment) return core().dispatch<BuyEvent>(BuyEvent::INFO_LOAD_FAILED);
  isLoading_ = true;
  infoLoaded_ = false;
  load_.listen(payment.get(), social::Payment::INFO_LOADED, this, &Buy_::onInfo);
  load_.listen(payment.get(), social::Payment::INFO_LOAD_FAILED, this, &Buy_::onInfoFailed);
  payment->loadInfo();
}

bool Buy_::canGiftCurrency() const {
  return core().me()->statistics()->mobileCashPaid() >= universe()->config()->presentPaymentMinCashPaid();
}

void Buy_::onInfo() {
  infoLoaded_ = true;
  finish(BuyEvent::INFO_LOADED);
}

void Buy_::onInfoFailed() { finish(BuyEvent::INFO_LOAD_FAILED); }

void Buy_::finish(const char* type) {
  load_.empty();
  isLoading_ = false;
  core().dispatch<BuyEvent>(type);
}

}  // namespace poker
