#include "poker/mobile/Features.h"
#include "poker/mobile/PopupKinds.h"
#include "poker/mobile/bank/BankPopup.h"
#include "poker/mobile/theme/Looks.h"
#include "poker/mobile/theme/PokerMobileTheme.h"

namespace poker {

namespace {

void addBankLooks() {
  ui::ThemeManager::setInitializerForClass<CurrencyHorizontalSlider>([](CurrencyHorizontalSlider& slider) {
    dressThumb(*slider.thumb(), plain<&Assets::scroll_buttonLongHoriz_up>, plain<&Assets::scroll_buttonLongHoriz_down>);
  });
}

}  // namespace

void installBank(Features& features) {
  PopupKinds::add<ShowBank, BankPopup>(PopupLayer::Stack, WhenOpen::Renew);
  features.looks.push_back(addBankLooks);
}

}  // namespace poker
