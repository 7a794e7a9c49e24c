#include "runtime/net/UrlRequest.h"

namespace rt {

Ref<UrlRequest> UrlRequest::clone() const {
  auto copy = make<UrlRequest>(url);
  copy->method = method;
  copy->data = data;
  copy->contentType = contentType;
  copy->headers = headers;
  return copy;
}

HttpRequest UrlRequest::toHttp() const {
  HttpRequest request{.url = url, .method = method, .contentType = contentType, .headers = headers};
  if (const Map* variables = data.map()) {
    for (auto& [name, value, erased] : *variables) request.fields.emplace_back(name, value.toText());
  } else if (!data.isEmpty()) {
    request.body = data.toText();
  }
  return request;
}

}  // namespace rt
