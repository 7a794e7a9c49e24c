#include "host/Host.h"
#include "host/Services.h"
#include "runtime/Zlib.h"

namespace host {

// Serves empty files without which the client's start would fail.
void serveEmptyFiles(Host& host) {
  host.web.onMissing = [next = host.web.onMissing](const WebRequest& request) -> std::optional<WebReply> {
    const std::string& path = request.path;
    if (path.starts_with("/l10n/get/")) return WebReply{.body = rt::pack("{}")};
    if (path.starts_with("/s/misc/age_validation/")) return WebReply{.body = "{}"};
    if (path.starts_with("/s/client/mobile/atlases/") && path.ends_with("hash.json")) return WebReply{.body = "[]"};
    return next ? next(request) : std::nullopt;
  };
}

}  // namespace host
