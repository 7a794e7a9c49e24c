#include "poker/core/promotion/SlotChatMessage.h"

#include <cmath>

#include "core/application/Application.h"
#include "core/l10n/L10N.h"
#include "core/l10n/TextUtil.h"
#include "core/utils/HTMLUtils.h"
#include "poker/data/money/MoneyType.h"
#include "poker/data/user/PokerUser.h"
#include "runtime/Number.h"

using core::L10N;

namespace poker {
namespace {

std::string link(const char* event) { return std::string("<a href=\"event:") + event + "\">"; }

std::string signOf(int32_t currency) {
  switch (currency) {
    case MoneyType::CHIPS:
      return ":chip:";
    case MoneyType::COINS:
      return ":gold:";
    case MoneyType::RESPECTS:
      return ":resp:";
    default:
      return {};
  }
}

}  // namespace

SlotChatMessage::SlotChatMessage(rt::Ref<StockSlotsSpinResultData> result, bool isPermanent)
    : result_(std::move(result)) {
  user = result_->user;
  dateEPOCH = static_cast<double>(core::Application::now().epoch());
  const std::string name = "</a>" + link(NAME_EVENT) + "<font color=\"#E3B552\">" +
                           core::HTMLUtils::escape(user->name()) + "</font></a>" + link(TEXT_EVENT);
  const std::string key = std::string("chat_subs_XSubChatUserized_Slots_win_chips") + (isPermanent ? "_limited" : "");
  text = "<b><font color=\"#89D800\">" + link(TEXT_EVENT) + L10N::make("client", key, name, user->sex(), prize()) +
         "</a></font></b>";
}

std::string SlotChatMessage::prize() const {
  const auto amount = [this](double value) {
    return " " + signOf(result_->currencyType) + core::TextUtil::currencyFormat(value);
  };
  if (result_->jackpot) {
    return L10N::make("client", "chat_subs_XSubChatUserized_Slots_win_jackpot") + amount(result_->winAmount);
  }
  const double stake = result_->koef == 0 ? 0 : std::floor(result_->winAmount / result_->koef + 0.5);
  return rt::numberText(result_->koef) + "x" + amount(stake);
}

}  // namespace poker
