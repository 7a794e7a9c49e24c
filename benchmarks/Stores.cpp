#include "benchmarks/Bench.h"
#include "runtime/files/File.h"
#include "runtime/store/Store.h"

using namespace rt;

FIGURES(stores) {
  File folder = File::temporary().resolve("benchmark");
  File::setHome(folder.path());
  Ref<Store> store = Store::open("settings", "/");
  for (int i = 0; i < 100; ++i) store->data().set("key" + std::to_string(i), i);
  int count = 0;
  bench::rate("stores.flush", "flushes/s", 1, [&] {
    store->data().set("count", ++count);
    store->flush();
  });
  store = nullptr;
  folder.remove();
}
