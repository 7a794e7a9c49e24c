#include "host/Host.h"
#include "host/Services.h"
#include "runtime/Json.h"

namespace host {

void serveSocial(Host& host) {
  host.web.on("/social/get_profiles",
              [&host](Player&, const WebRequest& request) { return host.players.users(request.field("id")); });

  // Anyone can store data here, so only the latest entries are kept.
  host.web.on("/social/refdata/set", [&host, last = std::make_shared<int>(0)](const WebRequest& request) {
    constexpr int MOST_KEPT = 1000;
    constexpr size_t LONGEST = 4096;
    auto keys = rt::list();
    rt::Value texts = rt::readJson(request.field("data")).value;
    for (size_t i = 0; i < std::min<size_t>(texts.size(), MOST_KEPT); ++i) {
      const std::string text = texts.at(i).toText();
      if (text.size() > LONGEST) return json(WebHost::refusal("arg.invalid.data"));
      host.web.refdata["E" + std::to_string(++*last)] = text;
      host.web.refdata.erase("E" + std::to_string(*last - MOST_KEPT));
      keys->items.emplace_back(std::to_string(*last));
    }
    return json(rt::map({{"replaced", keys}}));
  });
}

}  // namespace host
