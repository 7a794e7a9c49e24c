#include <memory>

#include "host/Host.h"
#include "host/Services.h"
#include "host/Tuning.h"
#include "runtime/Json.h"

namespace host {

namespace {

rt::Value product(const char* id, int perDollar) {
  auto items = rt::list();
  for (auto [price, bonus] :
       {std::pair(0.99, 0.0), {1.99, 0.0}, {4.99, 0.1}, {9.99, 0.2}, {19.99, 0.3}, {49.99, 0.5}}) {
    items->items.emplace_back(rt::map({{"price", price}, {"bonus", bonus}}));
  }
  return rt::map({{"id", id}, {"base_price", 1.0 / perDollar}, {"items", items}});
}

}  // namespace

void serveSocial(Host& host) {
  host.world.onStart.emplace_back([](Player&, rt::Map& start) {
    start.set("monetary", rt::map({{"chip_cost", 0.001}, {"respect_cost", 1}, {"solvency", rt::list()}}));
  });
  host.web.on("/social/get_profiles",
              [&host](Player&, const WebRequest& request) { return host.players.users(request.field("id")); });

  host.web.on("/social/refdata/set", [&host](const WebRequest& request) {
    auto keys = rt::list();
    rt::Value texts = rt::readJson(request.field("data")).value;
    for (size_t i = 0; i < texts.size(); ++i) {
      std::string key = std::to_string(host.web.refdata.size() + 1);
      host.web.refdata["E" + key] = texts.at(i).toText();
      keys->items.emplace_back(key);
    }
    return json(rt::map({{"replaced", keys}}));
  });

  host.web.on("/social/payment/info", [](Player&, const WebRequest&) {
    return rt::map({{"products", rt::map({{"chips", product("chips", tuning::CHIPS_PER_DOLLAR)},
                                          {"coins", product("coins", tuning::COINS_PER_DOLLAR)}})}});
  });
  host.web.on("/social/payment/request", [last = std::make_shared<int>(0)](Player&, const WebRequest&) {
    return rt::map({{"payment_id", ++*last}});
  });
}

}  // namespace host
