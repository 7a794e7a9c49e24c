#pragma once

#include "poker/mobile/controls/lists/Dividers.h"
#include "ui/controls/BaseDropList.h"

namespace poker {

// The drop list as the game shows it.
class DropList : public ui::BaseDropList {
  RT_CLASS(DropList, BaseDropList)
 public:
  void setIsEnabled(bool enabled);

 protected:
  void assemble() override;
};

// A row of it. The chosen one shows no text where it lies on the button, which says it already.
class DropListItemRenderer : public ui::ListItemRenderer, public ui::IDropListItemRenderer {
  RT_CLASS(DropListItemRenderer, ListItemRenderer)
 public:
  void updateState(int32_t index, int32_t selectedIndex) override;

 protected:
  void assemble() override;
  void commitData() override;

 private:
  rt::Ref<HorizontalDiv> divider_;
  rt::Ref<ui::Label> label_;
};

}  // namespace poker
