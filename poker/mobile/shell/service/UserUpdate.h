#pragma once

#include "poker/core/account/UserUpdate_.h"

namespace poker {

// Knows who may change his name and photo.
class UserUpdate : public UserUpdate_ {
  RT_CLASS(UserUpdate, UserUpdate_)
};

}  // namespace poker
