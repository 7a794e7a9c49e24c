#include "poker/mobile/lobby/EnterTableParams.h"

#include <gtest/gtest.h>

#include "poker/data/room/RoomPrototypeType.h"
#include "poker/data/table/TablePrototypeType.h"
#include "runtime/Json.h"

namespace poker {

TEST(EnterTableParamsTest, AsksForWhatWasChosenAndNothingElse) {
  const auto params = rt::make<EnterTableParams>(RoomPrototypeType::COMMON, RoomPokerType::HOLDEM,
                                                 TablePrototypeType::COMMON | TablePrototypeType::VIP, 5, 50);
  const rt::Ref<ChaseTargetData> target = params->getChaseTarget();
  EXPECT_EQ(target->roomPokerType(), RoomPokerType::HOLDEM);
  EXPECT_EQ(target->roomProtoType(), RoomPrototypeType::COMMON);
  EXPECT_EQ(target->table(), params);
  EXPECT_FALSE(params->vip);
  params->enterChips = 9000;  // also once he is on his way

  const rt::Value sent = rt::map();
  target->plainTable()->writeExternal(sent);
  EXPECT_EQ(rt::writeJson(sent), R"({"enter_chips":9000,"small_blind":50,"max_players":5,"type":1})");
}

}  // namespace poker
