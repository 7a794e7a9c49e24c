#pragma once

#include "poker/data/user/PokerUser.h"
#include "ui/scene/Group.h"

namespace poker {

// The croupier at the head of the felt.
class CroupierDisplay : public ui::Group {
  RT_CLASS(CroupierDisplay, Group)
 public:
  void setGameType(int32_t /*type*/) {}                    // a `RoomPrototypeType`
  void setCroupier(const rt::Ref<PokerUser>& /*user*/) {}  // null for none
};

}  // namespace poker
