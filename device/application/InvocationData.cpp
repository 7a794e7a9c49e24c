#include "device/application/InvocationData.h"

#include "runtime/net/Http.h"

namespace device {

InvocationData::InvocationData(const rt::InvokeEvent& invocation)
    : reason(invocation.reason), url(invocation.url), caller(invocation.caller), event(invocation.clone()) {
  size_t colon = url.find(':');
  if (!isUrl() || colon == 0 || url.size() <= colon + 3 || url.compare(colon, 3, "://") != 0) return;
  scheme = url.substr(0, colon);
  payload = url.substr(colon + 3);
}

std::string InvocationData::toString() const {
  size_t mark = url.find("://");
  std::string shown = url.empty() ? "null" : mark == url.npos ? rt::decodeUriComponent(url) : url.substr(0, mark + 3);
  return "(reason=" + reason + ", url=" + shown + ")";
}

}  // namespace device
