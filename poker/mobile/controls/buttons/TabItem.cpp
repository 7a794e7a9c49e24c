#include "poker/mobile/controls/buttons/TabItem.h"

#include "poker/mobile/controls/popups/PopupHelper.h"
#include "poker/mobile/theme/ComponentNames.h"

namespace poker {

void TabItem::tabInitializer(ui::Radio& radio, const rt::Value& item) {
  const auto* tab = item.as<TabItem>();
  if (!tab) return;
  radio.setLabel(tab->label);
  radio.setIsEnabled(tab->enabled);
}

void TabItem::useInHeader(ui::TabBar& bar, int32_t leastWidth) {
  bar.firstTabName = ComponentNames::HEADER_TAB_FIRST;
  bar.tabName = ComponentNames::HEADER_TAB;
  bar.lastTabName = ComponentNames::HEADER_TAB_LAST;
  bar.tabInitializer = [leastWidth](ui::Radio& radio, const rt::Value& item) {
    if (leastWidth > 0) radio.setMinWidthDp(leastWidth);
    tabInitializer(radio, item);
  };
}

rt::Ref<ui::TabBar> TabItem::addTo(ui::Header& header, int32_t tabWidth) {
  auto bar = rt::make<ui::TabBar>();
  useInHeader(*bar);
  bar->tabInitializer = [tabWidth](ui::Radio& radio, const rt::Value& item) {
    radio.setWidthDp(tabWidth);
    tabInitializer(radio, item);
  };
  header.setHeightDp(PopupHelper::header_height);
  header.addCenterItem(bar);
  return bar;
}

}  // namespace poker
