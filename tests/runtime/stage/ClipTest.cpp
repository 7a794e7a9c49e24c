#include "runtime/stage/Clip.h"

#include "tests/support/Support.h"

using namespace rt;

namespace {

constexpr const char* LIBRARY = R"({"wink": {
  "frames": 5, "labels": {"open": 1, "shut": 4},
  "children": {
    "lid": {"width": 40, "height": 10, "tween": true, "keys": [[1, 0, 0], [3, 10, 4, 0.5, 2]]},
    "tear": {"width": 4, "height": 4, "keys": [[2, 5, 5], [4]]}}}})";

}  // namespace

TEST(ClipTest, ShowsEachFrameAsTheLibrarySays) {
  const auto clip = make<Clip>(ClipLibrary::parse(LIBRARY)->find("wink"));
  EXPECT_EQ(clip->currentFrame(), 1);
  EXPECT_EQ(*clip->currentFrameLabel(), "open");
  EXPECT_EQ(clip->childByName("tear"), nullptr);
  clip->nextFrame();
  const DisplayObject* lid = clip->childByName("lid");
  EXPECT_EQ(lid->x(), 5);
  EXPECT_EQ(lid->alpha(), 0.75);
  EXPECT_EQ(lid->width(), 60);
  EXPECT_NE(clip->childByName("tear"), nullptr);
  EXPECT_EQ(clip->currentFrameLabel(), nullptr);
  EXPECT_TRUE(clip->gotoAndStop("shut"));
  EXPECT_EQ(clip->childByName("lid"), lid) << "children stay the same objects";
  EXPECT_EQ(lid->x(), 10);
  EXPECT_EQ(clip->childByName("tear"), nullptr);
  EXPECT_FALSE(clip->gotoAndStop("Shut"));
  clip->gotoAndStop(99);
  EXPECT_EQ(clip->currentFrame(), 5);
}

TEST(ClipTest, PlaysAndRunsScripts) {
  const auto clip = make<Clip>(ClipLibrary::parse(LIBRARY)->find("wink"));
  int runs = 0;
  clip->setFrameScript(3, [&] {
    ++runs;
    clip->setFrameScript(3, nullptr);
    clip->gotoAndStop(1);
  });
  for (int i = 0; i < 4; ++i) clip->advance();
  EXPECT_EQ(clip->currentFrame(), 1) << "the script stopped it";
  EXPECT_EQ(runs, 1);
  clip->gotoAndStop(5);
  clip->play();
  clip->advance();
  EXPECT_EQ(clip->currentFrame(), 1);
}

TEST(ClipTest, RefusesDamagedLibraries) {
  for (const char* json :
       {"", "[]", R"({"a": {}})", R"({"a": {"frames": 0}})", R"({"a": {"frames": 2, "labels": {"x": 3}}})",
        R"({"a": {"frames": 2, "children": {"x": {}}}})",
        R"({"a": {"frames": 2, "children": {"x": {"keys": [7]}}}})"}) {
    EXPECT_THROW(ClipLibrary::parse(json), std::runtime_error) << json;
  }
}
