#pragma once

#include "core/utils/Bag.h"
#include "poker/data/table/TableData.h"
#include "ui/controls/Button.h"
#include "ui/text/Label.h"

namespace poker {

// The table's name and blinds, above the rows. Its button dispatches "change" to switch the chat's width.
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
  std::string name() const;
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

}  // namespace poker
