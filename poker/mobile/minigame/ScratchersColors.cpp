#include "poker/mobile/minigame/ScratchersColors.h"

#include "poker/data/minigame/ScratchersTypes.h"
#include "ui/text/ColorUtils.h"

namespace poker {

uint32_t ScratchersColors::getColor(std::string_view ticketType, const Row& row) {
  constexpr std::array ORDER = {ScratchersTicketType::GOLDEN, ScratchersTicketType::SILVER,
                                ScratchersTicketType::BRONZE};
  for (size_t i = 0; i < ORDER.size(); ++i) {
    if (ticketType == ORDER[i]) return row[i];
  }
  return 0;
}

ui::Color ScratchersColors::tint(std::string_view ticketType, const Row& row) {
  return ui::ColorUtils::uintToVector(getColor(ticketType, row));
}

}  // namespace poker
