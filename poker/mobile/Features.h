#pragma once

#include <vector>

#include "poker/core/service/CoreServiceComponentCollection.h"
#include "poker/mobile/AbstractController.h"
#include "poker/mobile/LobbyScreen.h"

namespace poker {

// What the features bring into the client. Each has one function for all of it, in the `install.cpp` of its folder, and
// its lines in `shell/installFeatures.cpp`:
//
//   void installTables(Features& features) {
//     PopupKinds::add<ShowSelectTable, SelectTablePopup>(PopupLayer::Top, WhenOpen::Renew);
//     features.controller<SelectTableSettingsController>();
//     features.pool<TableRenderer>(100, 5, 50);
//     features.looks.push_back(addTablesLooks);
//   }
//
// It runs for each client, before there are textures, and only registers: the start makes the things at their own
// steps.
struct Features {
  // Runs beside the lobby: made with the client, begun when the player first sees the lobby.
  template <class C>
  void controller() {
    controllers.push_back(
        []() -> rt::Ref<AbstractController> { return rt::make<C>(AbstractController::Start::Later); });
  }
  // Serves each table at which the player sits, beside the core's components.
  template <class C>
  void tableComponent() {
    tableComponents.push_back([](CoreServiceComponentCollection& components) { components.add<C>(); });
  }
  // Objects that lists and texts take by the thousand: at most that many, made in such steps, after so many at once.
  template <class T>
  void pool(int capacity, int step, int first) {
    pools.push_back({&T::classOf(), capacity, step, first});
  }

  std::vector<rt::Ref<AbstractController> (*)()> controllers;  // in the order in which they begin
  std::vector<void (*)(CoreServiceComponentCollection&)> tableComponents;
  struct Pool {
    const rt::Class* type;
    int capacity;
    int step;
    int first;
  };
  std::vector<Pool> pools;
  std::vector<void (*)()> looks;  // functions that call `addLook` and the like
  LobbyScreens screens;
};

}  // namespace poker
