#pragma once

#include "core/social/base/Component.h"

namespace social {

// The shop of a store or network.
class Payment : public Component {
  RT_CLASS(Payment, Component)
};

}  // namespace social
