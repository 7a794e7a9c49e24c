#include "ui/scene/HGroup.h"

#include "ui/scene/HorizontalLayout.h"

namespace ui {

rt::Ref<LayoutBase> HGroup::getLayout() { return rt::make<HorizontalLayout>(); }

}  // namespace ui
