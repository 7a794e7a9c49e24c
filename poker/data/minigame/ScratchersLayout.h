#pragma once

#include <cstdint>
#include <optional>
#include <vector>

namespace poker {

// What the server lets cards show: amounts in ascending order, and where the share of each begins, from 0 up to 1.
struct ScratchersTables {
  std::vector<double> prizes;
  std::vector<double> fill;  // for cells that don't matter
  std::vector<double> fake;  // for what a player nearly wins
};

// The amounts of one card. The server has decided what it wins, and they tell just that: a card that wins shows its
// prize three times among the cells that may be opened, another one never shows three equal amounts there.
struct ScratchersLayout {
  ScratchersLayout() = default;
  // Throws where a table is missing. Cells for which there are too few amounts stay empty, as 0.
  ScratchersLayout(const ScratchersTables& tables, int32_t mode, double prize);

  // Of a long card in the order of its cells, else in that of the scratches.
  std::vector<double> sequence;
  std::optional<double> fakePrize;  // what most cells of a lost card show
  bool shortCase = false;           // a fourfold one that is decided by three cells
};

}  // namespace poker
