#include "device/application/InvocationData.h"

#include "runtime/net/Http.h"

namespace device {

InvocationData::InvocationData(const rt::InvokeEvent& invocation)
    : reason(invocation.reason), url(invocation.url), caller(invocation.caller), event(invocation.clone()) {
  constexpr std::string_view MARK = "://";
  const size_t colon = url.find(':');
  if (!isUrl() || colon == url.npos || colon == 0 || url.size() <= colon + MARK.size()) return;
  if (url.compare(colon, MARK.size(), MARK) != 0) return;
  scheme = url.substr(0, colon);
  payload = url.substr(colon + MARK.size());
}

std::string InvocationData::toString() const {
  size_t mark = url.find("://");
  std::string shown = url.empty() ? "null" : mark == url.npos ? rt::decodeUriComponent(url) : url.substr(0, mark + 3);
  return "(reason=" + reason + ", url=" + shown + ")";
}

}  // namespace device
