#include "poker/data/room/RoomPrototypeType.h"
#include "tests/poker/core/ServiceHostTest.h"

namespace {

using namespace poker;

TEST_F(ServiceHostTest, ListsGroupsOfRoomsByLeague) {
  enterFirstRoom();
  auto groups = rt::list();
  auto add = [&](const char* id, int league, bool isPrivate, bool isHidden = false) {
    auto room = rt::map({{"id", std::string("r") + id}, {"backend", "b1"}, {"idx", 1}, {"poker_type", 0}});
    groups->items.emplace_back(rt::map({{"id", id},
                                        {"ident", id},
                                        {"type", int32_t{RoomPrototypeType::QUALIFIERS}},
                                        {"rang", groups->size()},
                                        {"league", league},
                                        {"private", isPrivate},
                                        {"hidden", isHidden},
                                        {"tgroups", rt::list()},
                                        {"rooms", rt::list({room})}}));
  };
  add("a", 2, false);
  add("b", 0, false);
  add("c", 2, true);
  add("d", 2, false);
  add("e", 3, false, true);
  universe().readExternal(rt::map({{"rooms", rt::map({{"groups", groups}})}}));

  auto list = [this](Rooms::Leagues which) {
    std::string text;
    for (const auto& league : service->rooms()->getLeagueRoomGroups(0, RoomPrototypeType::QUALIFIERS, which)) {
      text += std::to_string(league.league) + (league.isPrivate ? "p" : "") + ":";
      for (const auto& group : league.groups) text += group->id();
      text += " ";
    }
    return text;
  };
  EXPECT_EQ(list(Rooms::Leagues::All), "2:ad 0:b 2p:c ");
  EXPECT_EQ(list(Rooms::Leagues::Numbered), "2:ad 2p:c ");
}

}  // namespace
