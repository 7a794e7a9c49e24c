#pragma once

#include <functional>

#include "ui/controls/ListCollection.h"
#include "ui/controls/Radio.h"
#include "ui/controls/ToggleGroup.h"

namespace ui {

// A row of tabs, one for each item of a collection, of which one is selected. It says `Event::CHANGE` when another one
// is.
//
//   tabs->tabInitializer = [](Radio& tab, const rt::Value& item) { tab.setLabel(item["title"].toText()); };
//   tabs->setDataProvider(rt::make<ListCollection>(screens));
//
// How tabs are made is set before the collection; they are made anew only when the bar gets another one. The bar
// disposes its collection with itself.
class TabBar : public Group {
  RT_CLASS(TabBar, Group)
 public:
  // ---- Making tabs. What the first or the last tab has no value of its own for, it shares with the others.

  using Factory = std::function<rt::Ref<Radio>()>;
  Factory tabFactory;
  Factory firstTabFactory;
  Factory lastTabFactory;
  // The looks of tabs that no factory makes.
  std::string tabName;
  std::string firstTabName;
  std::string lastTabName;
  // Shows the item on its tab; called again when the collection says that the item was updated.
  std::function<void(Radio& tab, const rt::Value& item)> tabInitializer;

  ListCollection* dataProvider() const { return dataProvider_.get(); }
  void setDataProvider(const rt::Ref<ListCollection>& items);
  Radio* itemToTab(const rt::Value& item) const;  // null where there is none

  // ---- Selection

  ToggleGroup* toggleGroup() const { return toggleGroup_.get(); }
  int32_t selectedIndex() const { return toggleGroup_->selectedIndex(); }
  void setSelectedIndex(int32_t index);
  const rt::Value& selectedItem() const;
  void setSelectedItem(const rt::Value& item);
  void setSelectedId(std::string_view id);  // the item whose `id` it is
  const std::string& soundOnChange() const { return toggleGroup_->soundOnChange; }
  void setSoundOnChange(std::string_view sound) { toggleGroup_->soundOnChange = sound; }

  // ---- Fitting

  // Cuts the texts of the tabs that aren't selected so that all have room.
  bool adaptTabsBySize() const { return adaptTabsBySize_; }
  void setAdaptTabsBySize(bool adapts);

  void validateUp() override;
  void dispose() override;

 protected:
  rt::Ref<LayoutBase> getLayout() override;
  void onAddToStage() override;
  void onRemoveFromStage() override;

 private:
  struct Tab {
    rt::Value item;
    rt::Ref<Radio> radio;
  };
  rt::Ref<Radio> makeTab(int32_t index) const;
  void initializeTab(const rt::Value& item);
  void followSelection(bool follows);
  void followItems(bool follows);
  void onSelectionChange();
  void onItemUpdated(ListCollectionEvent& event) { initializeTab(event.item()); }
  void fitTabs();

  rt::Ref<ToggleGroup> toggleGroup_ = rt::make<ToggleGroup>();
  rt::Ref<ListCollection> dataProvider_;
  std::vector<Tab> tabs_;
  bool followsSelection_ = false;
  bool adaptTabsBySize_ = false;
};

}  // namespace ui
