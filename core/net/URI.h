#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "runtime/Value.h"

namespace core {

// A URL in its parts, and back. A relative path without a leading "/" reads its first segment as the host:
// "loader/2x/a.png" has the host "loader" and the path "/2x/a.png".
class URI {
 public:
  URI() = default;
  // The query is a text to parse or a map, which is then shared.
  explicit URI(std::string_view url, const rt::Value& queryFields = {}, std::string fragment = {});

  std::optional<std::string> proto;  // empty for "//host", nothing where there is no "//"
  std::string host;
  int port = 0;  // the scheme's default where none is given; 0 without one
  std::string path;
  std::string hash;  // without "#"

  void setUrl(std::string_view url);  // an empty text changes nothing

  // Names to texts, or to true for a name without "=". Throws for a malformed escape.
  const rt::Ref<rt::Map>& query() const { return query_; }
  void setQuery(const rt::Value& value);
  bool hasQuery() const { return query_->size() > 0; }
  std::string queryAsString() const;

  bool secure() const { return proto == "https"; }
  std::vector<std::string> pathParts() const;  // the first one is empty for "/a"
  int defaultPort() const;
  int normalizedPort() const { return port == defaultPort() ? 0 : port; }

  std::string toString() const;
  std::string relative() const;  // without scheme and host

 private:
  rt::Ref<rt::Map> query_ = rt::map();
};

}  // namespace core
