#include "core/utils/Platform.h"
#include "poker/core/table/GameRecorder.h"
#include "poker/data/record/GameRecordCollectionData.h"
#include "tests/poker/core/table/TableTest.h"

namespace {

using namespace poker;

class RecorderTest : public TableTest {
 protected:
  ~RecorderTest() override { core::Platform::setRuntime(runtime_); }

 private:
  const core::Platform::Runtime runtime_ = core::Platform::runtime();
};

TEST_F(RecorderTest, EachHandIsRecordedFromItsFirstMessageToItsLast) {
  enterFirstRoom();
  core::Platform::setRuntime({});  // only browsers record
  play(service->tables()->calculateBestBlind());
  ASSERT_TRUE(eventually([&] { return service->game()->opened(); }));
  const GameRecorder& recorder = *model().get<GameRecorder>();
  ASSERT_TRUE(eventually([&] { return recorder.endedRecord() != nullptr; }, 100));
  rt::Ref<GameRecordData> first = recorder.endedRecord();
  EXPECT_EQ(first->commands().at(0).toNumber(), 0);
  EXPECT_EQ(first->commands().at(1).at(0)["name"].toText(), "game_started");
  const rt::Value& last = first->commands().at(first->commands().size() - 1);
  EXPECT_EQ(last.at(last.size() - 1)["name"].toText(), "game_end");
  EXPECT_TRUE(first->valid());

  ASSERT_TRUE(eventually([&] { return recorder.endedRecord() != first; }, 100));
  EXPECT_EQ(recorder.endedRecord()->prevRecord(), first.get());
  EXPECT_EQ(first->nextRecord(), recorder.endedRecord().get());
  EXPECT_EQ(universe().gameRecords()->getById(first->id()), first);
}

}  // namespace
