#pragma once

#include <string>

#include "runtime/Object.h"

namespace ui {
class Group;
}

namespace poker {

class FadeScreen;

// The view that holds lobby and table, as the table sees it.
class IMainView {
 public:
  virtual void showGame(const rt::Ref<ui::Group>& table) = 0;
  virtual void showLobby() = 0;  // and takes the table away
  virtual bool gameOpened() const = 0;
  virtual const std::string& activeScreenID() const = 0;  // of the lobby, by the names of its tabs
  virtual FadeScreen& fade() = 0;                         // on the way between them
  virtual bool isNewHeaderView() const = 0;               // which of its two looks the lobby has

 protected:
  ~IMainView() = default;
};

}  // namespace poker
