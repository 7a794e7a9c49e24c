#pragma once

#include "ui/scene/Group.h"

namespace ui {

// For children that their owner places itself, in stage pixels, by their `…Internal` setters.
class SimpleContainer : public Group {
  RT_CLASS(SimpleContainer, Group)
 protected:
  rt::Ref<LayoutBase> getLayout() override { return rt::make<LayoutBase>(); }
};

}  // namespace ui
