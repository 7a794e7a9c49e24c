#pragma once

#include "poker/mobile/popups/InviteRendererBase.h"
#include "ui/controls/BaseGridListLayout.h"
#include "ui/controls/List.h"

namespace poker {

// What the popups share in which friends are ticked, in dp.
constexpr int32_t INVITE_WIDTH = 466;
constexpr int32_t INVITE_HEIGHT = 310;
constexpr int32_t INVITE_FOOTER = 187;  // below the list

inline rt::Ref<ui::List> makeInviteList(const rt::Class& row) {
  constexpr int32_t GAP = 5;
  auto layout = rt::make<ui::VerticalGridListLayout>();
  layout->columnCount = 2;
  layout->setHorizontalGapDp(GAP);
  layout->setVerticalGapDp(GAP);
  auto list = rt::make<ui::List>();
  list->place({.left = 6, .top = 2, .width = 433, .height = INVITE_FOOTER - 2});
  list->setListLayout(layout);
  list->setItemRendererType(&row);
  list->setItemWidthDp(InviteRendererBase::WIDTH);
  list->setItemHeightDp(InviteRendererBase::HEIGHT);
  list->listLayout()->setPaddingTopDp(8);
  list->setIsSelectable(true);
  list->setAllowMultipleSelection(true);
  list->setDataProvider(rt::make<ui::ListCollection>());
  return list;
}

}  // namespace poker
