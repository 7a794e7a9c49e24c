#pragma once

#include <string_view>

#include "runtime/Value.h"

namespace poker {

// The player's own small store on the game server, which follows him from device to device.
class IRemoteStorage {
 public:
  // Without `Flush::Yes` a change is sent along with the next one that asks for it.
  enum class Flush : bool { No, Yes };

  virtual bool getState(std::string_view) const { return false; }
  virtual void setState(std::string_view, bool, Flush = Flush::No) {}
  virtual rt::Value getComplexState(std::string_view) const { return {}; }  // nothing where there is none
  virtual void setComplexState(std::string_view, const rt::Value&, Flush = Flush::No) {}
  virtual void flush() {}

 protected:
  ~IRemoteStorage() = default;
};

}  // namespace poker
