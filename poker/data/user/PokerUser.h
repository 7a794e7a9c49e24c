#pragma once

#include "poker/data/user/UserData.h"

namespace poker {

// The class of all users.
class PokerUser : public UserData {
  RT_CLASS(PokerUser, UserData)
 public:
  using UserData::UserData;
};

}  // namespace poker
