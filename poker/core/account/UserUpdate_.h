#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Keeps the own player up to date.
class UserUpdate_ : public CoreServiceComponent {
  RT_CLASS(UserUpdate_, CoreServiceComponent)
};

}  // namespace poker
