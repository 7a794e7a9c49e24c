#include "core/social/RemoteStorage.h"

#include "runtime/Json.h"
#include "tests/core/social/SocialTest.h"

using social::RemoteStorage;

namespace {

class RemoteStorageTest : public SocialTest {
 protected:
  void open() {
    signIn();
    serve(SET, "{}");
    ears->on(storage.get(), {RemoteStorage::LOADED, RemoteStorage::LOAD_ERROR});
  }
  void load(const host::WebReply& reply) {
    ears->heard.clear();
    serve(GET, [reply] { return reply; });
    storage->loadData();
    EXPECT_TRUE(loop.until([this] { return ears->count(RemoteStorage::LOADED) > 0; }));
  }

  static constexpr const char* GET = "/social/clientstorage/get";
  static constexpr const char* SET = "/social/clientstorage/set";
  rt::Ref<RemoteStorage> storage = rt::make<RemoteStorage>();
};

TEST_F(RemoteStorageTest, NeverOverwritesDataThatItFailedToLoad) {
  open();
  storage->save();
  const host::WebReply bad[] = {{.status = 500},
                                {.body = ""},
                                {.body = "<html>Welcome to our hotel</html>"},
                                {.body = R"({"error":"maintenance"})"}};
  for (const host::WebReply& reply : bad) {
    SCOPED_TRACE(reply.body);
    load(reply);
    EXPECT_EQ(ears->heard, (std::vector<std::string>{RemoteStorage::LOAD_ERROR, RemoteStorage::LOADED}));
    EXPECT_TRUE(storage->data.map());
    storage->save();
  }
  EXPECT_EQ(count(SET, 0), 0u);

  load({.body = R"({"data":"{\"a\":1,\"b\":[2]}"})"});
  EXPECT_EQ(ears->heard, std::vector<std::string>{RemoteStorage::LOADED});
  EXPECT_EQ(rt::writeJson(storage->data), R"({"a":1,"b":[2]})");
  load({.status = 500});
  EXPECT_EQ(storage->data.size(), 2u);
  storage->data.map()->set("a", 5);
  storage->save();
  EXPECT_EQ(count(SET, 1), 1u);
  EXPECT_EQ(sent(SET).field("data"), R"({"a":5,"b":[2]})");
}

TEST_F(RemoteStorageTest, StartsEmptyIfTheContentIsMalformed) {
  open();
  load({.body = "{}"});
  EXPECT_EQ(count(SET, 0), 0u);
  EXPECT_EQ(rt::writeJson(storage->data), "{}");
  load({.body = R"({"data":"{broken"})"});
  EXPECT_TRUE(isLogged("Parse clientStorage fail"));
  EXPECT_EQ(count(SET, 1), 1u);
  EXPECT_EQ(sent(SET).field("data"), "{}");
  EXPECT_EQ(rt::make<RemoteStorage>(R"({"a":1})")->data["a"].toInt(), 1);
}

}  // namespace
