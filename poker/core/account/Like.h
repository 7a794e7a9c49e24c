#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Likes.
class Like : public CoreServiceComponent {
  RT_CLASS(Like, CoreServiceComponent)
};

}  // namespace poker
