#pragma once

#include "ui/scene/Group.h"

// The first node of that class below the group, or null.
template <class T>
const T* findIn(const ui::Group& group) {
  for (const auto& child : group.ownChildren()) {
    if (const auto* found = dynamic_cast<const T*>(child.get())) return found;
    const auto* inner = dynamic_cast<const ui::Group*>(child.get());
    if (const T* found = inner ? findIn<T>(*inner) : nullptr) return found;
  }
  return nullptr;
}
