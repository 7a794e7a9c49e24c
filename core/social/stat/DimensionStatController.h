#pragma once

#include "core/social/base/Component.h"

namespace social {

// Tells the statistics how large the game is in its page.
class DimensionStatController : public Component {
  RT_CLASS(DimensionStatController, Component)
};

}  // namespace social
