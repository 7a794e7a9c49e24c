#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Has the client loaded anew when its files have changed.
class MasterVersionControl_ : public CoreServiceComponent {
  RT_CLASS(MasterVersionControl_, CoreServiceComponent)
};

}  // namespace poker
