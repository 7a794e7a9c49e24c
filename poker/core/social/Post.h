#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Posts and invitations in the player's network.
class Post : public CoreServiceComponent {
  RT_CLASS(Post, CoreServiceComponent)
};

}  // namespace poker
