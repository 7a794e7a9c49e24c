#include "core/shared/SharedInstance.h"

#include <fstream>

#include "tests/core/CoreTest.h"

using namespace core;

namespace {

class SharedInstanceTest : public CoreTest {};

TEST_F(SharedInstanceTest, KeepsDataBetweenRuns) {
  auto store = rt::make<SharedInstance>("launches", "/");
  EXPECT_TRUE(store->data()["count"].isNothing());
  store->data().set("count", 3);
  EXPECT_EQ(store->flush(), rt::Store::Status::Written);
  EXPECT_EQ(rt::make<SharedInstance>("launches", "/")->data()["count"].toInt(), 3);
  store = nullptr;
  EXPECT_EQ(rt::make<SharedInstance>("launches", "/")->data()["count"].toInt(), 3);
}

TEST_F(SharedInstanceTest, WorksInMemoryIfTheStoreCannotBeOpened) {
  std::ofstream(home.folder() + "/storage") << "a file in the folder's place";
  auto store = rt::make<SharedInstance>("launches", "/");
  EXPECT_TRUE(isLogged("SharedInstance: fetch error path = launches:/"));
  size_t empty = store->size();
  store->data().set("count", 3);
  EXPECT_EQ(store->flush(), rt::Store::Status::Written);
  store->clear();
  EXPECT_EQ(store->data()["count"].toInt(), 3);
  EXPECT_GT(store->size(), empty);
}

TEST_F(SharedInstanceTest, ReportsAndLogsAFailedWrite) {
  auto store = rt::make<SharedInstance>("cyclic");
  rt::Value cyclic = rt::map();
  cyclic.map()->set("self", cyclic);
  store->data().set("value", cyclic);
  EXPECT_EQ(store->flush(), rt::Store::Status::Failed);
  EXPECT_TRUE(isLogged("SharedInstance: flush error: "));
  cyclic.map()->clear();
}

}  // namespace
