#pragma once

#include <string>

namespace poker {

// A command about one client at the table.
class IClientRelatedCommand {
 public:
  virtual std::string clientId() const = 0;
  virtual bool isReplaceable() const { return false; }  // it says who is there with how many chips
  virtual bool isJoining() const { return false; }

 protected:
  ~IClientRelatedCommand() = default;
};

// A command about the own player, whose id it doesn't carry.
class IOwnCommand {
 protected:
  virtual ~IOwnCommand() = default;
};

}  // namespace poker
