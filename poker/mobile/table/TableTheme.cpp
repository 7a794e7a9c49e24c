#include "poker/mobile/table/TableTheme.h"

#include "poker/mobile/table/scene/Chips.h"
#include "poker/mobile/theme/Looks.h"

namespace poker {

void TableTheme::install() {
  ui::ThemeManager::setInitializerForClass<ChipLabel>(dressLabel);
}

}  // namespace poker
