#pragma once

#include <string>

#include "runtime/Value.h"

namespace poker {

// Servers name things by their bare id or by an object that holds it.
struct IDExtractor {
  IDExtractor() = delete;

  static std::string get(const rt::Value& value);  // empty where there is none
};

}  // namespace poker
