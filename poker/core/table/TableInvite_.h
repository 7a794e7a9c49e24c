#pragma once

#include "poker/core/table/CoreServiceGameComponent.h"

namespace poker {

// Invites buddies to the table.
class TableInvite_ : public CoreServiceGameComponent {
  RT_CLASS(TableInvite_, CoreServiceGameComponent)
};

}  // namespace poker
