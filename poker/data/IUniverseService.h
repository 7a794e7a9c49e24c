#pragma once

#include <string_view>

#include "runtime/Value.h"

namespace poker {

class RoomData;
class TableData;
class UserData;

// The player's own small store on the game server, which follows him from device to device.
class IRemoteStorage {
 public:
  // Without `Flush::Yes` a change is sent along with the next one that asks for it.
  enum class Flush : bool { No, Yes };

  virtual bool getState(std::string_view key) const = 0;
  virtual void setState(std::string_view key, bool state, Flush flush = Flush::No) = 0;
  virtual rt::Value getComplexState(std::string_view key) const = 0;  // nothing where there is none
  virtual void setComplexState(std::string_view key, const rt::Value& value, Flush flush = Flush::No) = 0;
  virtual void flush() = 0;

 protected:
  ~IRemoteStorage() = default;
};

// What the data model asks of the running service, which registers itself at the universe. The answers given here are
// those of a universe without a service.
class IUniverseService {
 public:
  virtual RoomData* room() const { return nullptr; }    // that the player is in
  virtual TableData* table() const { return nullptr; }  // of the open game
  virtual IRemoteStorage* storage() const { return nullptr; }
  virtual bool undoIsAvalible() const { return false; }       // there is a table to jump back to
  virtual UserData* mainCroupier() const { return nullptr; }  // who deals in most rooms
  virtual UserData* leaderOfWeek() const { return nullptr; }  // who deals in the weekly tournament

 protected:
  ~IUniverseService() = default;
};

}  // namespace poker
