#pragma once

#include <vector>

#include "ui/controls/InertionScroller.h"
#include "ui/scene/DisplayObject.h"

namespace ui {

class List;
class ListItemRenderer;

// Decides which items of a list have a row, how large the rows are, where they stand and how far they scroll. It owns
// the list's scroller and is what that scroller moves. Only the rows in sight exist, and a few more.
//
// One axis is the way in which the list scrolls; the other lies across it. Sizes and positions are stage pixels. What
// is set here takes effect at the list's next change of items, size or position.
class ListLayoutBase : public rt::Object, public IScrollTarget {
  RT_CLASS(ListLayoutBase, Object)
 public:
  enum class Axis : uint8_t { Vertical, Horizontal };
  using Renderers = std::vector<rt::Ref<ListItemRenderer>>;

  explicit ListLayoutBase(Axis axis) : axis_(axis) {}

  // Switched off, the list never scrolls and is as large as its content.
  bool scrollEnabled = true;
  // Keeps the next touches away from the scroller.
  bool scrollFreezed = false;

  // ---- Spacing

  void setGapDp(int32_t dp) { gap_ = DisplayObject::toPixels(dp); }
  void setPaddingLeftDp(int32_t dp) { paddingLeft_ = DisplayObject::toPixels(dp); }
  void setPaddingTopDp(int32_t dp) { paddingTop_ = DisplayObject::toPixels(dp); }
  void setPaddingRightDp(int32_t dp) { paddingRight_ = DisplayObject::toPixels(dp); }
  void setPaddingBottomDp(int32_t dp) { paddingBottom_ = DisplayObject::toPixels(dp); }
  int32_t gap() const { return gap_; }
  int32_t paddingLeft() const { return paddingLeft_; }
  int32_t paddingTop() const { return paddingTop_; }
  int32_t paddingRight() const { return paddingRight_; }
  int32_t paddingBottom() const { return paddingBottom_; }

  void setItemWidth(int32_t width) { itemWidth_ = width; }
  void setItemHeight(int32_t height) { itemHeight_ = height; }
  void setItemWidthDp(int32_t dp) { setItemWidth(DisplayObject::toPixels(dp)); }
  void setItemHeightDp(int32_t dp) { setItemHeight(DisplayObject::toPixels(dp)); }

  // ---- Scrolling

  int32_t scrollPosition() const final { return scrollPosition_; }
  void setScrollPosition(int32_t position) final;
  int32_t maxScrollPosition() const final;  // items, gaps and paddings less the list's size
  int32_t maxContentScrollPosition() const final { return maxScrollPosition(); }
  bool canScroll() const { return !scrollFreezed && scrollEnabled && maxScrollPosition() > 0; }

  // While the list has no size yet, these wait for its next layout.
  void scrollToEnd(bool animated = false);
  void scrollToStart(bool animated = false);
  void scrollToItem(const rt::Value& item, bool animated = false);
  void stopScrolling(bool hideImmediately = false) { scroller_->stopScrolling(hideImmediately); }

  void showScrollBar() final;
  void hideScrollBar(bool immediately = false) final;
  void setAutoHideScroll(bool value) { scroller_->setAutoHide(value); }

  InertionScroller* scroller() const { return scroller_.get(); }
  bool scrolling() const { return scroller_->scrolling(); }
  bool dragging() const { return scroller_->dragging(); }
  bool snapping() const { return scroller_->snapping(); }
  void setSnapping(bool value) { scroller_->setSnapping(value); }

  // ---- Items

  virtual int32_t getItemPosition(const rt::Value& item) const = 0;  // that puts the item at the start
  // At a point of the list; null for none.
  virtual const rt::Value& getItemUnderMouse(int32_t x, int32_t y) const = 0;

  // ---- Called by the list

  void setList(List* list) { list_ = list; }
  // The size of the content, which a list that doesn't scroll takes as its own; -1 for none.
  int32_t width() const { return axis_ == Axis::Horizontal ? contentSize() : -1; }
  int32_t height() const { return axis_ == Axis::Vertical ? contentSize() : -1; }
  virtual void onDataProviderChange();
  void onSizeChanged();
  void layoutDown();
  void render(int32_t time) { scroller_->render(time); }
  void touchBegan();
  void touchMove();
  void touchEnd();
  void releaseTouch();  // the rest of it doesn't scroll

 protected:
  void assemble() override;

  // The items that have a row: from the first to the one behind the last.
  struct Window {
    int32_t start = 0;
    int32_t end = 0;
    bool operator==(const Window&) const = default;
  };
  virtual Window window() const = 0;
  // Scroll requests wait until the list has one.
  virtual bool hasSize() const;
  // From the start of the content to its end, with both paddings.
  virtual int32_t extent() const = 0;
  virtual int32_t contentSize() const = 0;
  virtual void validateRenderersSize(const Renderers& renderers) = 0;
  virtual void validateRenderersPos(const Renderers& renderers) = 0;
  // Before the end of the content is asked for.
  virtual void validateAllRenderersSize() {}
  // Gives the rows their items when the window moved or the force flag is set, and tells whether it did.
  virtual bool validateRenderersData(bool force);

  Axis axis() const { return axis_; }
  List* list() const { return list_; }
  const Window& shown() const { return shown_; }
  int32_t itemWidth() const { return itemWidth_; }
  int32_t itemHeight() const { return itemHeight_; }
  int32_t length() const;
  const rt::Value& itemAt(int32_t index) const;
  int32_t indexOf(const rt::Value& item) const;
  // From the first item's leading edge: negative while the padding before it is in sight.
  int32_t position() const { return scrollPosition_ - firstContentPadding(); }
  int32_t firstContentPadding() const { return axis_ == Axis::Vertical ? paddingTop_ : paddingLeft_; }
  int32_t lastContentPadding() const { return axis_ == Axis::Vertical ? paddingBottom_ : paddingRight_; }
  int32_t listSize() const;
  int32_t crossSize() const;  // of a row, beside the scroll bar where there is one
  int32_t along(int32_t x, int32_t y) const { return axis_ == Axis::Vertical ? y : x; }
  int32_t checkBounds(int32_t index) const { return std::clamp(index, 0, length()); }

  void placeRow(ListItemRenderer& row, int32_t x, int32_t y) const;
  void placeRowAlong(ListItemRenderer& row, int32_t position) const;
  bool sizeRow(ListItemRenderer& row, int32_t size) const;  // along the axis; across it the row fills the list

  // A division by 0 gives 0.
  static int32_t divide(int32_t value, int32_t by) { return by == 0 ? 0 : value / by; }
  static int32_t divideUp(int32_t value, int32_t by) { return by == 0 ? 0 : (value + by - 1) / by; }

 private:
  int32_t mousePos() const;
  void updateScrollBar();
  void moveTo(int32_t position, bool animated);

  const Axis axis_;
  List* list_ = nullptr;  // owns the layout
  rt::Ref<InertionScroller> scroller_;
  Window shown_;
  int32_t gap_ = 0;
  int32_t paddingLeft_ = 0;
  int32_t paddingTop_ = 0;
  int32_t paddingRight_ = 0;
  int32_t paddingBottom_ = 0;
  int32_t itemWidth_ = 0;
  int32_t itemHeight_ = 0;
  int32_t scrollPosition_ = 0;
  bool touchScrolls_ = false;  // the present touch was handed to the scroller
  bool pendingEnd_ = false;
  bool pendingStart_ = false;
  rt::Value pendingItem_;
};

}  // namespace ui
