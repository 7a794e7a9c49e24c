#pragma once

#include "poker/core/account/Notifications_.h"

namespace poker {

// Shows what the servers announce.
class Notifications : public Notifications_ {
  RT_CLASS(Notifications, Notifications_)
};

}  // namespace poker
