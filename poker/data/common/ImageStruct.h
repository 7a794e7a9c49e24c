#pragma once

#include <limits>
#include <string>

#include "core/data/In.h"

namespace poker {

// A picture of server content: its path alone, or an object that also says where it goes.
struct ImageStruct {
  explicit ImageStruct(const core::In& in) {
    if (const std::string* text = in.value().text()) path = *text;
    in("src", path);
    in("x", x);
    in("y", y);
  }

  std::string path;
  double x = std::numeric_limits<double>::quiet_NaN();  // not a number: wherever the screen puts it
  double y = std::numeric_limits<double>::quiet_NaN();
};

}  // namespace poker
