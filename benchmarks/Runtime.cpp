#include "benchmarks/Bench.h"
#include "runtime/Event.h"
#include "runtime/Json.h"

using namespace rt;

namespace {

class Lamp : public EventDispatcher {
  RT_CLASS(Lamp, EventDispatcher)
 public:
  static void describe(Members<Lamp>& m) { m.property<&Lamp::light, &Lamp::setLight>("light"); }
  double light() const { return light_; }
  void setLight(double light) { light_ = light; }
  void flash() { light_ += 1; }

 private:
  double light_ = 0;
};

}  // namespace

FIGURES(runtime) {
  auto lamp = make<Lamp>();
  lamp->listen("flash", lamp.get(), &Lamp::flash);
  auto event = make<Event>("flash");
  bench::rate("runtime.dispatch", "events/s", 1, [&] { lamp->dispatchEvent(event); });

  const Property* light = lamp->classInfo().property("light");
  bench::rate("runtime.property", "writes/s", 1, [&] { light->setNumber(*lamp, 0.5); });

  Ref<Lamp> copies[100];
  bench::rate("runtime.ref", "copies/s", 100, [&] {
    for (auto& copy : copies) copy = lamp;
  });

  auto users = list();
  for (int i = 0; i < 2000; ++i) {
    users->items.emplace_back(map({{"id", "md" + std::to_string(i)},
                                   {"chips", i * 12.5},
                                   {"online", i % 2 == 0},
                                   {"friends", list({i, i + 1})}}));
  }
  std::string text = writeJson(users);
  bench::rate("runtime.json", "MB/s", static_cast<double>(text.size()) / 1e6, [&] { readJson(text); });
}
