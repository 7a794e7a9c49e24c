#include "core/loader/MultiLoader.h"

#include <fstream>

#include "runtime/stage/Fonts.h"
#include "tests/core/HostTest.h"

using namespace core;

class MultiLoaderTest : public HostTest {
 protected:
  void SetUp() override {
    start();
    host.web.onRequest = [this](const host::WebRequest& request) {
      asked += request.path;
      if (request.path == "/bad") return host::WebReply{.status = 500};
      return host::WebReply{.body = "12345"};
    };
  }
  void run(const rt::Ref<MultiLoader>& group) {
    ears->heard.clear();
    ears->on(group.get(),
             {rt::Event::COMPLETE, UniLoader::LOAD_FAILED, MultiLoader::ENTRY_COMPLETE, MultiLoader::ENTRY_FAILED});
    group->start();
    EXPECT_TRUE(loop.until([&] { return group->loaded(); }));
  }

  std::string asked;
  rt::Ref<Ears> ears = rt::make<Ears>();
};

TEST_F(MultiLoaderTest, LoadsLevelByLevelAndEndsOnce) {
  for (bool ignoreFails : {true, false}) {
    asked.clear();
    auto group = rt::make<MultiLoader>(ignoreFails);
    group->add("last", "/last");
    group->add("bad", "/bad", 5);
    auto inner = rt::make<MultiLoader>();
    inner->add("inner", "/inner");
    group->add("group", inner, 3);
    run(group);
    EXPECT_EQ(asked, "/bad/inner/last");
    EXPECT_EQ(ears->heard, (std::vector<std::string>{MultiLoader::ENTRY_FAILED, MultiLoader::ENTRY_COMPLETE,
                                                     MultiLoader::ENTRY_COMPLETE,
                                                     ignoreFails ? rt::Event::COMPLETE : UniLoader::LOAD_FAILED}));
    EXPECT_TRUE(group->hasFails());
    EXPECT_EQ(group->bytesLoaded(), 10);
    EXPECT_EQ(inner->toString(), "MultiLoader[group]");
  }
}

TEST_F(MultiLoaderTest, SkipsEntriesThatCannotStart) {
  auto group = rt::make<MultiLoader>(true);
  group->add("empty", rt::make<MultiLoader>(), 1);
  auto entry = group->add("x", "/x");
  run(group);
  EXPECT_TRUE(entry->success);
  EXPECT_TRUE(group->hasFails());
  EXPECT_EQ(reports.take(), 1);
}

TEST_F(MultiLoaderTest, AppliesItsSeverityToAllEntries) {
  auto group = rt::make<MultiLoader>(false, UniLoader::SEVERITY_CRITICAL);
  auto inner = rt::make<MultiLoader>();
  auto entry = inner->add("x", "/x");
  group->add("inner", inner);
  EXPECT_EQ(entry->severity(), UniLoader::SEVERITY_CRITICAL);
}

TEST_F(MultiLoaderTest, RefusesInvalidCalls) {
  auto group = rt::make<MultiLoader>();
  EXPECT_THROW(group->start(), std::logic_error);
  EXPECT_THROW(group->load(), std::logic_error);
  EXPECT_THROW(group->add("x", 5), std::invalid_argument);
  EXPECT_THROW(group->addFonts("arial", 0), std::invalid_argument);
  group->add("x", "/x");
  group->start();
  EXPECT_THROW(group->start(), std::logic_error);
  group->destroy();
  settle();
  EXPECT_FALSE(group->loaded());
}

TEST_F(MultiLoaderTest, LoadsFontsInThePlayersLanguage) {
  std::ifstream file(fontFile("Liberation Mono:bold"), std::ios::binary);
  files.files["/s/swf/fonts/own_mono.en_US.ttf"] = {.content = {std::istreambuf_iterator<char>(file), {}}};
  files.files["/s/swf/fonts/none.en_US.ttf"] = {.content = "no font"};
  auto group = rt::make<MultiLoader>();
  group->addFonts(rt::list({"own_mono", rt::list({"none", 3})}), 1);
  run(group);
  EXPECT_FALSE(rt::Fonts::describe("own_mono").empty());
  EXPECT_TRUE(rt::Fonts::describe("none").empty());
  EXPECT_EQ(reports.take(), 1);
}
