#include "host/Catalogue.h"

#include "host/Tuning.h"

#include <cmath>

namespace host {

namespace {

constexpr int FAST = 2;

TableGroup cash(std::string id, Chips smallBlind, int seats, int type = 1) {
  return {.id = std::move(id),
          .ident = type == FAST ? "fast" : "common",
          .type = type,
          .rules = {.seats = seats,
                    .smallBlind = smallBlind,
                    .minBuyIn = smallBlind * 80,
                    .maxBuyIn = smallBlind * 400,
                    .rake = 0.03,
                    .maxRake = smallBlind * 4,
                    .moveTime = type == FAST ? 12.0 : 20.0}};
}

TableGroup sitAndGo(std::string id, Chips price, int seats, std::vector<double> award) {
  auto bank = seats * static_cast<Chips>(std::llround(static_cast<double>(price) / (1 + tuning::SIT_AND_GO_FEE)));
  return {.id = std::move(id),
          .ident = "sitngo",
          .tables = 3,
          .rules = {.seats = seats, .smallBlind = 10, .minBuyIn = price, .maxBuyIn = price},
          .tournament = {.bank = bank, .award = std::move(award)}};
}

}  // namespace

const std::vector<RoomGroup>& catalogue() {
  static const std::vector<RoomGroup> groups = {
      {.id = "1", .ident = "harbour", .rang = 1, .tables = {cash("11", 5, 5), cash("12", 5, 9), cash("13", 10, 5)}},
      {.id = "2",
       .ident = "garden",
       .rang = 2,
       .tables = {cash("21", 25, 5), cash("22", 25, 9), cash("23", 50, 5), cash("24", 50, 5, FAST)}},
      {.id = "3", .ident = "palace", .rang = 3, .tables = {cash("31", 100, 5), cash("32", 250, 5), cash("33", 250, 9)}},
      {.id = "4",
       .ident = "sitngo",
       .type = RoomType::SitAndGo,
       .rang = 1,
       .tables = {sitAndGo("41", 550, 6, {0.65, 0.35}), sitAndGo("42", 2200, 9, {0.5, 0.3, 0.2})}},
  };
  return groups;
}

}  // namespace host
