#include "ui/scene/VGroup.h"

#include "ui/scene/VerticalLayout.h"

namespace ui {

rt::Ref<LayoutBase> VGroup::getLayout() { return rt::make<VerticalLayout>(); }

}  // namespace ui
