#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ui/scene/Group.h"

namespace ui {

// A reconnect view that leaves in its own time.
class IReconnectView {
 public:
  virtual ~IReconnectView() = default;
  virtual void close(std::function<void()> closed) = 0;
};

// The topmost layer of the scene. It stops all touches while anybody holds a lock, and covers everything while the
// connection is being restored.
//
//   scene->lockScreen()->addLock("openGame");
//
// A lock is its name: two holders of the same name share one, and the first `removeLock` frees it for both.
class LockScreen : public Group {
  RT_CLASS(LockScreen, Group)
 public:
  static constexpr const char* LOCK_ADDED = "lock_added";        // the first lock
  static constexpr const char* LOCKS_REMOVED = "locks_removed";  // the last one is gone
  static constexpr const char* RECONNECT_ADDED = "reconnect_added";
  static constexpr const char* RECONNECT_REMOVED = "reconnect_removed";

  // ---- Locks

  bool hasLocks() const { return !locks_.empty(); }
  bool hasLock(std::string_view name) const;
  bool addLock(std::string_view name);  // false where it is held already
  void removeLock(std::string_view name);
  void clearLocks();

  // ---- The reconnect view

  // What is shown, a node that can be made without arguments. Setting it takes a present view away at once.
  void setReconnectViewClass(const rt::Class* type);
  bool hasReconnect() const { return reconnectView_ != nullptr; }  // also while it closes
  // A view that is closing comes back when it is gone.
  void showReconnect();
  void hideReconnect();

 private:
  void assemble() override;
  void removeVisualLock();
  void disposeReconnectView();

  std::vector<std::string> locks_;
  rt::Ref<Node> lock_;  // a child while there are locks
  const rt::Class* reconnectViewClass_ = nullptr;
  rt::Ref<Node> reconnectView_;
  bool isClosing_ = false;
  bool isWantedAgain_ = false;
};

}  // namespace ui
