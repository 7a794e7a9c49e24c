#include "core/social/Social.h"
#include "poker/data/client/GameClientData.h"
#include "poker/data/money/UserMoneyData.h"
#include "poker/data/user/LevelCollectionData.h"
#include "poker/data/user/UserCollectionData.h"
#include "tests/poker/data/DataTest.h"

namespace {

using poker::PokerUser;
using poker::UserCollectionData;

class PeopleTest : public DataTest {
 protected:
  UserCollectionData& people = *universe->people();
};

TEST_F(PeopleTest, EveryUserHasOneRecord) {
  rt::Ref<PokerUser> ann = people.createUser("123");
  EXPECT_EQ(people.createUser(json(R"({"id": 123, "name": "Ann", "experience": 10, "chips": 500})")), ann);
  EXPECT_EQ(ann->name(), "Ann");
  EXPECT_EQ(ann->level(), 2);
  EXPECT_EQ(ann->money()->chips(), 500);
  EXPECT_FALSE(people.createUser(nullptr));
  EXPECT_FALSE(people.createUser(json(R"({"name": "Nobody"})")));
  // The own player hears of himself in other ways.
  universe->god();
  EXPECT_EQ(people.createUser(json(R"({"id": "me", "name": "Other"})")).get(), universe->god());
  EXPECT_EQ(universe->god()->name(), "");
}

}  // namespace
