#pragma once

#include <cstdint>
#include <string_view>

namespace poker {

// The steps of a new player from the first start to the first hands, for statistics. Of most only the first one counts
// in a start.
struct MobileFunnel {
  MobileFunnel() = delete;

  // ---- The start

  static void init(int /*launchCount*/) {}
  static void destroy() {}
  static void loadingProcessStart(std::string_view /*name*/) {}  // its time is taken
  static void loadingProcessEnd(std::string_view /*name*/) {}
  enum class Choice : uint8_t { Auto, Manual };
  static void authSelected(std::string_view /*provider*/, Choice /*who*/) {}
  static void authSuccess(std::string_view /*provider*/) {}
  static void serverAuthSuccess() {}
  static void pushTokenInit(bool /*success*/) {}
  static void fbLinkInit(std::string_view /*link*/) {}
  static void runLobby() {}
  static void hidePreloader() {}

  // ---- The lobby

  static void firstClick(std::string_view /*target*/) {}
  static void enterTable(std::string_view /*way*/) {}
  static void askChipsSuccess() {}
};

}  // namespace poker
