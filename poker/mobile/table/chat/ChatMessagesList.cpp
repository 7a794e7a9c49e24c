#include "poker/mobile/table/chat/ChatMessagesList.h"

namespace poker {

void ChatMessagesList::assemble() {
  List::assemble();
  setListLayout(rt::make<ui::VariableVerticalListLayout>());
  setItemRendererFactory(rows_);
}

void ChatMessagesList::validateDown() {
  List::validateDown();
  dispatch(PLACED);
}

void ChatMessagesList::setShowExtendedInfo(bool show) {
  if (std::exchange(rows_->showExtendedInfo, show) == show) return;
  clearRenderers();
  rowLayout().measureAgain();
}

}  // namespace poker
