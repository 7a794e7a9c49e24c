#pragma once

namespace poker {

// The looks of the controls that only the table has. Called for each client after `PokerMobileTheme::install`.
struct TableTheme {
  TableTheme() = delete;
  static void install();
};

}  // namespace poker
