#pragma once

#include "core/utils/Bag.h"
#include "poker/data/table/TableData.h"
#include "poker/mobile/table/chat/ChatMessagesList.h"
#include "ui/scene/VGroup.h"
#include "ui/text/TextInput.h"

namespace poker {

// The name of the table and its blinds, above the lines. Its button asks for more by "change".
class ChatPanelTableInfo : public ui::Group {
  RT_CLASS(ChatPanelTableInfo, Group)
 public:
  static constexpr int32_t HEIGHT = 37;

  const rt::Ref<TableData>& table() const { return table_; }
  void setTable(const rt::Ref<TableData>& table);
  bool showMoreInfoAvailable() const { return showMoreInfoAvailable_; }
  void setShowMoreInfoAvailable(bool available);
  ui::Button* moreInfoButton() const { return moreInfoButton_.get(); }

 private:
  void assemble() override;
  void onAddToStage() override;
  void onRemoveFromStage() override;
  std::string title() const;
  void followBlinds();
  void showBlinds();
  void onMoreInfo();

  rt::Ref<TableData> table_;
  bool showMoreInfoAvailable_ = true;
  rt::Ref<ui::Label> nameLabel_;
  rt::Ref<ui::Label> blinds_;
  rt::Ref<ui::Button> moreInfoButton_;
  core::Bag bag_;
};

// Stands for the field in which the player types: that one lies at the keyboard (`ChatInput`).
class ChatPanelInput : public ui::Group {
  RT_CLASS(ChatPanelInput, Group)
 public:
  static constexpr int32_t STATIC_HEIGHT = 41;

  bool ban() const { return ban_; }
  void setBan(bool ban);  // he may not write
  ui::TextInput* textInput() const { return textInput_.get(); }
  void setVisible(bool visible) override;

 private:
  void assemble() override;

  bool ban_ = false;
  rt::Ref<ui::TextInput> textInput_;
};

// The table's chat from top to bottom. What has no room slides out: first the table's name, then the input.
class ChatPanel : public ui::VGroup {
  RT_CLASS(ChatPanel, VGroup)
 public:
  static constexpr int32_t MIN_HEIGHT = 39;
  static constexpr int32_t THERSHOLD_TABLE_INFO = 195;

  void init(const rt::Ref<ui::ListCollection>& rows);
  std::string inputText() const { return input_->textInput()->text(); }
  void setInputText(std::string_view text) { input_->textInput()->setText(text); }
  bool showClosePanel() const { return chatPanelClose_->visible(); }
  void setShowClosePanel(bool show);
  void setShowExtendedInfo(bool show);
  void showChatInput(bool show = true) { input_->setIncludeAndVisible(show); }
  void snapChatList(bool on);  // its lines stay at the bottom, right above the keyboard
  void setChatHeightDp(int32_t height);

  ui::Group* chatPanelClose() const { return chatPanelClose_.get(); }
  ui::Group* closeButton() const { return closeButton_.get(); }  // the same, where a finger finds it
  ChatPanelTableInfo* tableInfo() const { return tableInfo_.get(); }
  ChatMessagesList* list() const { return list_.get(); }
  ChatPanelInput* input() const { return input_.get(); }

  ui::Node* getNodeUnderMouse(int32_t x, int32_t y) override;

 private:
  void assemble() override;
  void onAddToStage() override;
  void onRemoveFromStage() override;
  void clip();
  void showEmpty();
  void onStopScroll();

  rt::Ref<ui::Group> chatPanelClose_;
  rt::Ref<ui::Group> closeButton_;
  rt::Ref<ui::VGroup> clipGroup_;
  rt::Ref<ChatPanelTableInfo> tableInfo_;
  rt::Ref<ChatMessagesList> list_;
  rt::Ref<ui::Label> emptyLabel_;
  rt::Ref<ChatPanelInput> input_;
  core::Bag rows_;
  core::Bag bag_;
};

}  // namespace poker
