#pragma once

#include <string>
#include <vector>

namespace poker {

// Who tells the servers what the player has seen.
class INotifications {
 public:
  virtual void removeFromServer(const std::vector<std::string>&) {}  // by their ids; here they go at once

 protected:
  ~INotifications() = default;
};

}  // namespace poker
