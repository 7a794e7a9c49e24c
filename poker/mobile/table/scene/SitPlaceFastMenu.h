#pragma once

#include "poker/data/user/PokerUser.h"
#include "ui/scene/Group.h"

namespace poker {

class SitPlace;

// The menu over the seat of another player. One serves all seats.
class SitPlaceFastMenu : public ui::Group {
  RT_CLASS(SitPlaceFastMenu, Group)
 public:
  void init(const rt::Ref<PokerUser>& /*user*/ = nullptr) {}
  const rt::Ref<PokerUser>& user() const { return user_; }
  void setSitPlace(SitPlace& /*seat*/) {}
  void open() {}
  void close(bool /*animate*/ = true) {}

 private:
  rt::Ref<PokerUser> user_;
};

}  // namespace poker
