#pragma once

#include "ui/controls/Button.h"
#include "ui/controls/List.h"

namespace ui {

class TouchManagerEvent;

// An item that knows what a drop list calls it.
class IDropListItemData {
 public:
  virtual ~IDropListItemData() = default;
  virtual std::string label() const = 0;
};

// A row that looks different where it, or its neighbour, is the chosen one.
class IDropListItemRenderer {
 public:
  virtual ~IDropListItemRenderer() = default;
  virtual void updateState(int32_t index, int32_t selectedIndex) = 0;  // -1 where no row is to stand out
};

// A button that shows the chosen one of several items and opens a list of all of them. It says `ListEvent::SELECT` when
// one is chosen.
//
// An item's text is the label of an `IDropListItemData`, else its `name`, else the item itself.
//
// The panel with the list opens below the button, or around it with the chosen row on the button (`doubleSide`). It
// lies over what the drop list's parent shows, but below what comes after it there.
class BaseDropList : public GroupProxy {
  RT_CLASS(BaseDropList, GroupProxy)
 public:
  BaseDropList() : GroupProxy(rt::make<Button>()) {}

  // ---- Items

  ListCollection* dataProvider() const { return list_->dataProvider(); }
  void setDataProvider(const rt::Ref<ListCollection>& items);
  void setItemRendererType(const rt::Class* type) { list_->setItemRendererType(type); }
  int32_t selectedIndex() const { return list_->selectedIndex(); }
  void setSelectedIndex(int32_t index) { list_->setSelectedIndex(index); }
  const rt::Value& selectedItem() const { return list_->selectedItem(); }
  void setSelectedItem(const rt::Value& item) { list_->setSelectedItem(item); }
  // The first item with that `data`, or that is the value itself; false where there is none.
  bool selectByData(const rt::Value& data);

  // ---- The panel

  bool isExpanded() const { return frame_->visible(); }
  void expand();
  void collapse();
  // A touch elsewhere closes the panel.
  bool closeOnTouchEnd() const { return closeOnTouchEnd_; }
  void setCloseOnTouchEnd(bool closes);
  // Off, the panel opens and closes at the button's click and not when the button is switched.
  bool expandOnTouch() const { return expandOnTouch_; }
  void setExpandOnTouch(bool onTouch);

  bool doubleSide() const { return doubleSide_; }
  void setDoubleSide(bool value);
  int32_t itemHeightDp() const { return itemHeightDp_; }
  void setItemHeightDp(int32_t dp);
  // More rows than that scroll; 0 for no limit. Not for double-sided lists: it throws.
  uint32_t listMaxVisible() const { return listMaxVisible_; }
  void setListMaxVisible(uint32_t rows);
  bool scrollEnabled() const { return list_->enableScrolling(); }
  void setScrollEnabled(bool scrolls);
  bool snapping() const { return list_->snapping(); }
  void setSnapping(bool value) { list_->setSnapping(value); }

  // How far the panel reaches past the button at the sides, above the first row and below the last one.
  void setListHorGapDp(int32_t dp);
  void setListVerGapDp(int32_t dp);
  void setListOffsetY(int32_t pixels);
  // Around the rows of a panel below the button.
  void setListPaddingTopOffsetDp(int32_t dp);
  void setListPaddingBottomDp(int32_t dp);
  void setListContentPaddingTopDp(int32_t dp) { list_->listLayout()->setPaddingTopDp(dp); }
  void setListContentPaddingBottomDp(int32_t dp) { list_->listLayout()->setPaddingBottomDp(dp); }
  void setScrollOffsetDp(int32_t dp) { list_->scrollPositionOffsetDp = dp; }

  // ---- Looks. The button's own are set on the button.

  List* list() const { return list_.get(); }
  Button* button() const { return static_cast<Button*>(inner()); }
  void setListSkin(const rt::Ref<DisplayObject>& skin) { frame_->setBackgroundSkin(skin); }
  void setSingleSideIcon(const rt::Ref<DisplayObject>& icon);
  void setDoubleSideIcon(const rt::Ref<DisplayObject>& icon);
  bool isEnabled() const { return button()->isEnabled(); }
  void setIsEnabled(bool enabled) { button()->setIsEnabled(enabled); }

  void validateDown() override;

 protected:
  void assemble() override;
  void onAddToStage() override;
  void onRemoveFromStage() override;

 private:
  void onButtonChange();
  void onButtonClick();
  void onTouchStart(TouchManagerEvent& touch);
  void onSelect(ListEvent& event);
  void onItemsChange();
  void followTouches();
  void showIcon();
  void showRowStates();
  void limitRows();
  void placeFrame();
  void replace(int32_t& field, int32_t value);

  rt::Ref<Group> frame_;
  rt::Ref<List> list_;
  rt::Ref<DisplayObject> singleSideIcon_;
  rt::Ref<DisplayObject> doubleSideIcon_;
  uint32_t listMaxVisible_ = 0;
  int32_t itemHeightDp_ = 0;
  int32_t listHorGapDp_ = 4;
  int32_t listVerGapDp_ = 0;
  int32_t listOffsetY_ = 0;
  int32_t listPaddingTopOffsetDp_ = 0;
  int32_t listPaddingBottomDp_ = 0;
  bool closeOnTouchEnd_ = true;
  bool expandOnTouch_ = true;
  bool doubleSide_ = false;
};

}  // namespace ui
