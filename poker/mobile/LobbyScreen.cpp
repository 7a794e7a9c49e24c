#include "poker/mobile/LobbyScreen.h"

#include "poker/mobile/theme/ComponentNames.h"

namespace poker {

void LobbyScreen::addHeader(rt::Ref<ui::Header>& bar) {
  constexpr int32_t MARGIN = 6;
  const rt::Ref<ui::Group> room =
      ui<ui::Group>({.height = HEADER_ROOM})
          .add({ui(bar, {.top = 0, .height = HEADER_HEIGHT, .wide = 100}).look(ComponentNames::HEADER_TOP)});
  header = room;
  bar->setPaddingLeftDp(MARGIN);
  bar->setPaddingRightDp(MARGIN);
}

}  // namespace poker
