#pragma once

#include <unordered_map>

#include "ui/controls/ListLayoutBase.h"

namespace ui {

// Items of different sizes in a single line: chats, leaderboards, activity feeds.
//
// It knows where each item begins. Sizes come from the list's renderer factory, else from the rows themselves; rows
// that name no size are measured by their own layout. An item is measured once for each width of the list, until its
// row shows another size.
class VariableSizeListLayout : public ListLayoutBase {
  RT_CLASS(VariableSizeListLayout, ListLayoutBase)
 public:
  using ListLayoutBase::ListLayoutBase;

  int32_t totalItemsSize() const { return positions_.empty() ? 0 : positions_.back(); }  // with the padding before it
  int32_t getItemSize(const rt::Value& item) { return sizeOf(item, indexOf(item)); }
  void measureAgain();  // other rows show the items now

  int32_t getItemPosition(const rt::Value& item) const override;
  const rt::Value& getItemUnderMouse(int32_t x, int32_t y) const override;
  void onDataProviderChange() override;

 protected:
  bool hasSize() const override;
  bool validateRenderersData(bool force) override;
  Window window() const override;
  int32_t extent() const override { return totalItemsSize() + lastContentPadding(); }
  int32_t contentSize() const override;
  void validateRenderersSize(const Renderers& renderers) override;
  void validateRenderersPos(const Renderers& renderers) override;
  void validateAllRenderersSize() override;

 private:
  struct Size {
    int32_t across;
    int32_t along;
  };

  bool isUnsized() const;
  void rebuild();
  int32_t sizeOf(const rt::Value& item, int32_t index);
  int32_t measureUnseen(const rt::Value& item, int32_t index, int32_t across);
  static int32_t namedSize(const ListItemRenderer& row, const rt::Value& item, int32_t across);  // 0 for none
  int32_t measure(ListItemRenderer& row, int32_t across) const;
  ListItemRenderer* spareRow(const rt::Value& item);
  int32_t* knownSize(const rt::Value& item, int32_t across);
  void remember(const rt::Value& item, Size size);

  // Where each item begins, from the start of the content, and behind them the end of the last one.
  std::vector<int32_t> positions_;
  std::unordered_map<rt::Value, std::vector<Size>, rt::ValueHash> sizes_;
  std::unordered_map<const rt::Class*, rt::Ref<ListItemRenderer>> spares_;  // for measuring
  bool needsRebuild_ = false;                                               // asked for while the list had no size
};

class VariableVerticalListLayout : public VariableSizeListLayout {
  RT_CLASS(VariableVerticalListLayout, VariableSizeListLayout)
 public:
  VariableVerticalListLayout() : VariableSizeListLayout(Axis::Vertical) {}
};

class VariableHorizontalListLayout : public VariableSizeListLayout {
  RT_CLASS(VariableHorizontalListLayout, VariableSizeListLayout)
 public:
  VariableHorizontalListLayout() : VariableSizeListLayout(Axis::Horizontal) {}
};

}  // namespace ui
