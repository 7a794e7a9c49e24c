#pragma once

#include <string>

#include "runtime/Value.h"

namespace core {

// One received frame, parsed.
class XPacket : public rt::Object {
 public:
  std::string raw;        // the body
  rt::Ref<rt::Map> data;  // the body's JSON, or null
  int number = 0;         // 0 where the frame has none
  bool isGroup = false;
  std::string name;  // of the message, or of the error
  bool error = false;
  std::string descr;
  bool fatal = false;  // the error ends the connection

  std::string errorType() const { return error ? name : std::string(); }
  // Puts "fatal", "type" and "descr" into the data, whatever frame the error came from.
  void makeCompatibleErrorData();
};

}  // namespace core
