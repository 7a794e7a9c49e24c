#pragma once

#include "core/social/base/Component.h"

namespace social {

// The promotions that the server announces.
class ActionController : public Component {
  RT_CLASS(ActionController, Component)
};

}  // namespace social
