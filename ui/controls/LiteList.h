#pragma once

#include <vector>

#include "ui/scene/HGroup.h"

namespace ui {

// What a lite list needs of its cells.
class ILiteItemRenderer {
 public:
  virtual ~ILiteItemRenderer() = default;
  virtual void setData(const rt::Value& item) = 0;
};

// A few items in a row, without scrolling or selection. It says `ListEvent::ITEM_CLICK` when one is tapped, once its
// owner has made it touchable.
class LiteList : public HGroup {
  RT_CLASS(LiteList, HGroup)
 public:
  // Hears of every tap on an item of any lite list.
  static inline void (*clickStatCallback)(LiteList&) = nullptr;

  // The class of the cells, and the width in dp by which a tap finds its item.
  LiteList(const rt::Class& rendererType, int32_t itemWidthDp)
      : rendererType_(rendererType), itemWidth_(toPixels(itemWidthDp)) {}

  const std::vector<rt::Value>& dataProvider() const { return items_; }
  void setDataProvider(std::vector<rt::Value> items);

  void touchEnd(bool inside) override;

 private:
  const rt::Class& rendererType_;
  int32_t itemWidth_;
  std::vector<rt::Value> items_;
};

}  // namespace ui
