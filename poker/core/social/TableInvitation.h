#pragma once

#include "poker/core/service/CoreServiceComponent.h"

namespace poker {

// Invitations to a table.
class TableInvitation : public CoreServiceComponent {
  RT_CLASS(TableInvitation, CoreServiceComponent)
};

}  // namespace poker
