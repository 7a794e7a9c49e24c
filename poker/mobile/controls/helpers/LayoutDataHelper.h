#pragma once

#include "ui/scene/DisplayObject.h"

namespace poker {

// Places a node where a record of the servers says so, in dp from one edge on each axis. No record changes nothing.
struct LayoutDataHelper {
  LayoutDataHelper() = delete;

  static void setLayoutHorizontalSize(ui::DisplayObject* group, const rt::Value& layout);  // "left", else "right"
  static void setLayoutVerticalSize(ui::DisplayObject* group, const rt::Value& layout);    // "top", else "bottom"
};

}  // namespace poker
