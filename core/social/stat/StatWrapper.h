#pragma once

#include "core/social/base/Component.h"

namespace social {

// Statistics events that say who the player is.
class StatWrapper : public Component {
  RT_CLASS(StatWrapper, Component)
};

}  // namespace social
