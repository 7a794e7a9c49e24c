#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string>

#include "runtime/Value.h"

namespace poker {

// The codes of a kind, which servers send as a number, as its text or by a name.
class CodeNames {
 public:
  struct Entry {
    int32_t code;
    const char* name;
  };
  constexpr explicit CodeNames(std::span<const Entry> entries) : entries_(entries) {}

  std::optional<int32_t> toNumber(const rt::Value& value) const;  // none for what is neither
  // What has no name comes back as a text; an empty value throws.
  std::string toString(const rt::Value& value) const;

 private:
  std::span<const Entry> entries_;
};

}  // namespace poker
