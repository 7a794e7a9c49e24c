#pragma once

#include <string>
#include <vector>

namespace poker {

// Invites friends into the game through the player's network. The client's service does; how it went comes as a notice.
class IInvites {
 public:
  virtual void invite(const std::vector<std::string>& userIDs) = 0;

 protected:
  ~IInvites() = default;
};

}  // namespace poker
