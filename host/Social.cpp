#include "host/Host.h"
#include "host/Services.h"
#include "runtime/Json.h"

namespace host {

void serveSocial(Host& host) {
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
}

}  // namespace host
