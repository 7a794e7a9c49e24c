#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "runtime/Object.h"

namespace core {

// A number of the list; 0 for what is none.
int readRevision(std::string_view text);

// One file of the revision list.
class RevisionControlEntry : public rt::Object {
 public:
  static constexpr const char* postfix = "-ver";
  static int randKey();  // drawn once in a run

  // A line such as "/s/client/a.png 12 3456".
  explicit RevisionControlEntry(std::string_view line);

  std::string url;
  int revision = 0;
  int originalRevision = 0;  // the listed one while another stands in for it
  int size = 0;              // bytes; 0 where the list has none

  std::string revisionedURL() const;  // "/s/client/a-ver12.png"
  std::string randomURL() const;      // past every cache on the way
  std::string toString() const override;
};

}  // namespace core
