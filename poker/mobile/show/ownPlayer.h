#pragma once

#include "poker/data/user/PokerUser.h"

namespace poker {

rt::Ref<PokerUser> ownPlayer();  // null before the login

}  // namespace poker
