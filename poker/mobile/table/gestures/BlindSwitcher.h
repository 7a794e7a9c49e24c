#pragma once

#include "ui/scene/Group.h"

namespace poker {

// The blinds among which a gesture of two fingers chooses.
class BlindSwitcher : public ui::Group {
  RT_CLASS(BlindSwitcher, Group)
};

}  // namespace poker
