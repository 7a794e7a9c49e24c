#include "poker/data/SI.h"

#include "tests/core/CoreTest.h"

namespace {

using SITest = CoreTest;

TEST_F(SITest, KeepsEachPlayersDataApart) {
  poker::SI("table")->data().set("id", "of nobody");
  EXPECT_EQ(rt::make<core::SharedInstance>("/uid/263824863/table", "/")->data()["id"].toText(), "of nobody");
  init(startupInfo({{"social.user.id", "abc"}}));
  EXPECT_TRUE(poker::SI("table")->data()["id"].isNothing());
  poker::SI("table")->data().set("id", "of abc");
  EXPECT_EQ(rt::make<core::SharedInstance>("/uid/193485963/table", "/")->data()["id"].toText(), "of abc");
}

}  // namespace
