#pragma once

#include "core/social/base/Component.h"

namespace social {

// Posts to the network and invitations.
class Viral : public Component {
  RT_CLASS(Viral, Component)
};

}  // namespace social
