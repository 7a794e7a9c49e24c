#pragma once

#include "ui/scene/Group.h"

namespace ui {

// A row of children (`HorizontalLayout`).
class HGroup : public Group {
  RT_CLASS(HGroup, Group)
 protected:
  rt::Ref<LayoutBase> getLayout() override;
};

}  // namespace ui
