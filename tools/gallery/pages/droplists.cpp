#include "tools/gallery/Pages.h"
#include "tools/gallery/Theme.h"
#include "ui/controls/BaseDropList.h"
#include "ui/text/Label.h"

namespace {

using namespace ui;

class Row : public ListItemRenderer, public IDropListItemRenderer {
  RT_CLASS(Row, ListItemRenderer)
 public:
  // The button shows the text of the row that it lies on.
  void updateState(int32_t index, int32_t selectedIndex) override { label_->setVisible(index != selectedIndex); }

 private:
  void assemble() override {
    ListItemRenderer::assemble();
    add({ui(label_, {.left = 18, .centerY = 0}).font("helveticaNeue_13_regular", gallery::PALE)});
  }
  void commitData() override { label_->setText(data().toText()); }

  rt::Ref<Label> label_;
};

rt::Ref<BaseDropList> dropList(int left, int top) {
  rt::Ref<BaseDropList> drop = Group::ui<BaseDropList>({.left = left, .top = top, .width = 130, .height = 34});
  drop->setItemRendererType(&Row::classOf());
  drop->setItemHeightDp(34);
  drop->setDataProvider(rt::make<ListCollection>(
      std::vector{"All tables", "Texas Hold'em", "Omaha", "Short deck", "Five card draw", "Seven card stud"}));
  return drop;
}

}  // namespace

// Closed and open drop lists.
void gallery::droplists(Gallery& gallery) {
  rt::Ref<Group> page = openControlsPage(gallery);
  auto disabled = dropList(14, 94);
  disabled->setIsEnabled(false);
  auto below = dropList(14, 170);
  below->setListMaxVisible(3);
  auto all = dropList(172, 36);
  auto around = dropList(330, 150);
  around->setDoubleSide(true);
  around->setSelectedIndex(3);
  page->add({
      caption(14, 12, "Closed"),
      dropList(14, 36),
      caption(14, 74, "Disabled"),
      disabled,
      caption(14, 148, "Three rows, the others scroll"),
      below,
      caption(172, 12, "Open"),
      all,
      caption(330, 12, "Around the button"),
      around,
  });
  for (const auto& open : {below, all, around}) open->expand();
}
