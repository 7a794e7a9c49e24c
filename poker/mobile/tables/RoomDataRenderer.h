#pragma once

#include "poker/mobile/tables/RoomUtils.h"
#include "ui/controls/BaseDropList.h"

namespace poker {

// A room in the browser's drop list.
class RoomDataRenderer : public rt::Object, public ui::IDropListItemData {
  RT_CLASS(RoomDataRenderer, Object)
 public:
  explicit RoomDataRenderer(rt::Ref<RoomData> shown = nullptr, bool isOnly = false)
      : room(std::move(shown)), label_(room ? RoomUtils::labelOf(*room, isOnly) : "") {}

  std::string label() const override { return label_; }

  const rt::Ref<RoomData> room;

 private:
  const std::string label_;
};

}  // namespace poker
