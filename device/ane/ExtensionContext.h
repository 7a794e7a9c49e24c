#pragma once

#include <map>
#include <string>

#include "device/ane/ANEvent.h"

namespace device {

// One open module of the device's native side: functions that are called by name, and news that come later.
//
// A module derives from it and answers in `run`. What `run` throws is left in `failure`, where the caller takes it.
class ExtensionContext : public rt::EventDispatcher {
  RT_CLASS(ExtensionContext, rt::EventDispatcher)
 public:
  static constexpr const char* STATUS = "status";                // an `ANEvent` with a code and a level
  static constexpr const char* GET_BUFFER = "zeltoGetASBuffer";  // (level) -> the payload, once

  rt::Value call(std::string_view function, rt::Arguments arguments);
  rt::Value failure;

  void dispose();

 protected:
  // The arguments end with the wrapper that calls. Nothing is a good answer to what the module doesn't know.
  virtual rt::Value run(std::string_view function, rt::Arguments arguments) = 0;

  // Announces news in a later turn.
  void tell(const std::string& code, const rt::Value& payload = {});
  // The same with a level that stands for itself.
  void tellLevel(const std::string& code, const std::string& level);

 private:
  std::map<std::string, rt::Value> payloads_;  // by their levels, until they are fetched
  int lastKey_ = 0;
  bool isDisposed_ = false;
};

}  // namespace device
