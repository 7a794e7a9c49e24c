#pragma once

#include "poker/data/user/UserData.h"

namespace poker {

// The link by which a text leads to a player's profile; empty for nobody.
inline std::string generateHrefProfile(const UserData* user) { return user ? "event:profile;" + user->id() : ""; }

}  // namespace poker
