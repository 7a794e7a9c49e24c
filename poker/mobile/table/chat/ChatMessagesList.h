#pragma once

#include "poker/mobile/table/chat/ChatMessageRenderer.h"
#include "ui/controls/List.h"
#include "ui/controls/VariableSizeListLayout.h"

namespace poker {

// The lines of the table's chat. While the panel around it grows or shrinks, the latest ones stay where they are: at its
// lower edge.
class ChatMessagesList : public ui::List {
  RT_CLASS(ChatMessagesList, List)
 public:
  static constexpr const char* PLACED = "placed";  // its rows are, in the width that the list has now

  bool showExtendedInfo() const { return rows_->showExtendedInfo; }
  void setShowExtendedInfo(bool show);  // rows with buttons
  void setIsSmall(bool isSmall);        // rows that have room in the small chat
  bool setSizeInternal(int32_t width, int32_t height) override;
  ui::VariableSizeListLayout& rowLayout() const { return static_cast<ui::VariableSizeListLayout&>(*listLayout()); }

 private:
  void assemble() override;
  void validateDown() override;

  rt::Ref<ChatMessageRendererFactory> rows_ = rt::make<ChatMessageRendererFactory>();
};

}  // namespace poker
