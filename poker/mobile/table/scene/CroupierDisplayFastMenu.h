#pragma once

#include "poker/data/user/PokerUser.h"
#include "ui/scene/Group.h"

namespace poker {

// The menu over the croupier: respects, gifts and tips.
class CroupierDisplayFastMenu : public ui::Group {
  RT_CLASS(CroupierDisplayFastMenu, Group)
 public:
  void init(const rt::Ref<PokerUser>& /*user*/ = nullptr) {}
  void open() {}
  void close(bool /*animate*/ = true) {}
  void setUser(const rt::Ref<PokerUser>& /*user*/) {}
};

}  // namespace poker
