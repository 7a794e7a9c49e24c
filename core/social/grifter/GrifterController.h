#pragma once

#include "core/social/base/Component.h"

namespace social {

// The last personal offer that the server sent.
class GrifterController : public Component {
  RT_CLASS(GrifterController, Component)
};

}  // namespace social
