#pragma once

#include "core/social/base/Component.h"

namespace social {

// The player's albums in his network.
class Photos : public Component {
  RT_CLASS(Photos, Component)
};

}  // namespace social
