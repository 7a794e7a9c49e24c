#include "device/loader/AppFileLoader.h"

#include "runtime/net/LoadEvents.h"
#include "tests/core/Ears.h"
#include "tests/support/Support.h"
#include "tests/support/TestHome.h"

using namespace device;

TEST(AppFileLoader, FindsFilesInThePackageAndInTheStorage) {
  TestHome home;
  rt::File::package().resolve("both").write("package");
  rt::File::storage().resolve("both").write("storage");
  rt::File::package().resolve("packaged").write("package");
  rt::File::storage().resolve("zelto/x:y").write("storage");
  const std::pair<const char*, const char*> cases[] = {
      {"app:/both", "package"},
      {"app-storage:/both", "storage"},
      {"both", "package"},
      {"app-storage:/packaged", "package"},
      {"app-storage:/zelto/x:y", "storage"},
      {"/both", "package"},
  };
  auto loader = rt::make<AppFileLoader>();
  auto ears = rt::make<Ears>();
  ears->on(loader.get(), {rt::Event::COMPLETE, rt::ErrorEvent::IO_ERROR});
  for (auto& [url, content] : cases) {
    SCOPED_TRACE(url);
    ears->heard.clear();
    loader->load(url);
    EXPECT_TRUE(rt::Loop::get().until([&] { return !ears->heard.empty(); }));
    std::string bytes;
    loader->readBytes(bytes);
    EXPECT_EQ(bytes, content);
    EXPECT_EQ(loader->fileSize(), bytes.size());
  }
  for (const char* url : {"none", "app:/../package/both", "app-storage:/./both"}) {
    EXPECT_THROW(loader->load(url), std::runtime_error) << url;
  }
  loader->load("both");
  loader->close();
  ears->heard.clear();
  settle();
  EXPECT_TRUE(ears->heard.empty());
}
