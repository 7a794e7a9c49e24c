#include "poker/mobile/social/TopRendererFactory.h"

#include "poker/mobile/controls/lists/ListTextCaptionRenderer.h"
#include "poker/mobile/social/EventRenderer.h"
#include "poker/mobile/social/TopRenderer.h"
#include "poker/mobile/theme/Fonts.h"
#include "ui/controls/List.h"
#include "ui/core/dpi.h"

namespace poker {
namespace {

// What to do where there is little else to see.
class HintRenderer : public ui::ListItemRenderer {
  RT_CLASS(HintRenderer, ListItemRenderer)
 private:
  void assemble() override {
    ListItemRenderer::assemble();
    setHeightDp(100);
    add({ui(label_, {.centerX = 0, .centerY = 0})
             .font(Fonts::FONT_13, Fonts::COLOR_GRAY_2)
             .set(&ui::DisplayObject::setLayer, ui::List::TEXT_LAYER)});
  }
  void commitData() override { label_->setText(data().toText()); }

  rt::Ref<ui::Label> label_;
};

}  // namespace

const rt::Class* TopFriendsRendererFactory::getItemClass(const rt::Value& item) {
  if (item.as<EventCenterData>()) return &EventRenderer::classOf();
  if (item.as<TopUserData>()) return &TopRenderer::classOf();
  if (item.isText()) return &HintRenderer::classOf();
  return item.as<ListTextCaptionItemData>() ? &ListTextCaptionRenderer::classOf() : nullptr;
}

// Headings are as high as their text; a hint knows its height.
double TopFriendsRendererFactory::getFactoryItemSize(int32_t, const rt::Value& item) {
  if (const auto* event = item.as<EventCenterData>()) {
    return EventRendererFactory::getItemStaticSize(*event->getNotification()) * ui::dpi;
  }
  return item.as<TopUserData>() ? TopRow::HEIGHT * ui::dpi : 0;
}

}  // namespace poker
