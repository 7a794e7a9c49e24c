#pragma once

#include <string>

#include "runtime/net/UrlRequest.h"

namespace core {

struct URLCacheGetRequest {
  rt::Ref<rt::UrlRequest> urlRequest;
  bool withQuery = false;            // a URL with a query or a body may be served
  std::string appFileUrl;            // the path in the package; filled in from the URL where it is empty
  uint32_t appFileExpectedSize = 0;  // a packaged file of another size is obsolete; 0 leaves the package out
  bool appFileOnly = false;          // only the package, whatever the size
};

struct URLCacheSetRequest {
  rt::Ref<rt::UrlRequest> urlRequest;
  std::string revisionUrl;  // the listed path, or empty
  uint32_t revisionVersion = 0;
  std::string content;
};

// The device's store of downloaded files. The device layer answers `External::AIR_MODULE_GET` with it.
class IURLCache : public rt::Object {
 public:
  // The local URL that serves the request in place of the network; empty where there is none.
  virtual std::string getCache(URLCacheGetRequest& request) = 0;
  virtual bool setCache(const URLCacheSetRequest& request) = 0;
  // Forgets a copy that turned out to be bad.
  virtual void dropCache(const rt::Ref<rt::UrlRequest>& request) = 0;
};

}  // namespace core
