#include "ui/controls/LiteList.h"

#include "runtime/Number.h"
#include "ui/controls/ListEvent.h"
#include "ui/core/TouchManager.h"
#include "ui/core/ZeltoUI.h"

namespace ui {

void LiteList::setDataProvider(std::vector<rt::Value> items) {
  if (items == items_) return;
  items_ = std::move(items);
  removeAllChildren(static_cast<int32_t>(items_.size()));
  for (size_t i = 0; i < items_.size(); ++i) {
    if (i >= children().size()) {
      rt::Ref<rt::Object> made = rendererType_.create();
      addChild(rt::Ref<Node>(dynamic_cast<Node*>(made.get())));
    }
    dynamic_cast<ILiteItemRenderer&>(*children()[i]).setData(items_[i]);
  }
}

void LiteList::touchEnd(bool inside) {
  HGroup::touchEnd(inside);
  const int32_t offset = rt::toInt32(ZeltoUI::instance->touchManager()->xMouse() - seenAt().x);
  if (!inside || itemWidth_ == 0 || offset < 0) return;
  auto index = static_cast<size_t>(offset / itemWidth_);
  if (index >= items_.size()) return;
  rt::Value item = items_[index];
  log("item click " + item.toText());
  if (clickStatCallback) clickStatCallback(*this);
  dispatch<ListEvent>(ListEvent::ITEM_CLICK, item);
}

}  // namespace ui
