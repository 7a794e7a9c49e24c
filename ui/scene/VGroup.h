#pragma once

#include "ui/scene/Group.h"

namespace ui {

// A column of children (`VerticalLayout`).
class VGroup : public Group {
  RT_CLASS(VGroup, Group)
 protected:
  rt::Ref<LayoutBase> getLayout() override;
};

}  // namespace ui
