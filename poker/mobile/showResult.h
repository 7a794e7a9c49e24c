#pragma once

#include "core/utils/Bag.h"
#include "poker/mobile/I.h"
#include "poker/mobile/PopupRouter.h"

namespace poker {

// How a tournament has ended is told once. While the player reads a message it waits, for as long as the bag lives.
template <class Record>
void showResult(core::Bag& bag, const Record& record) {
  constexpr double SOON = 500;  // milliseconds
  if (I::view && I::view->show(record)) return;
  bag.after(SOON, [&bag, record] { showResult(bag, record); });
}

}  // namespace poker
