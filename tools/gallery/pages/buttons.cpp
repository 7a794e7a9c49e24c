#include "tools/gallery/Pages.h"
#include "tools/gallery/Theme.h"
#include "ui/controls/Button.h"
#include "ui/scene/HorizontalLayout.h"

// Every kind of button in each of its states.
void gallery::buttons(Gallery& gallery) {
  using namespace ui;
  rt::Ref<Group> page = openControlsPage(gallery);
  const struct {
    const char* name;
    void (*set)(Button& button);
  } states[] = {
      {"Up", [](Button&) {}},
      {"Down", [](Button& button) { button.setIsDown(true); }},
      {"Selected", [](Button& button) { button.setIsSelected(true); }},
      {"Disabled", [](Button& button) { button.setIsEnabled(false); }},
  };
  const struct {
    const char* name;
    void (*make)(Button& button);
  } kinds[] = {
      {"Text", [](Button& button) { button.setLabel("Join table"); }},
      {"Gold",
       [](Button& button) {
         button.setName("gold");
         button.setLabel("Buy in");
       }},
      {"Icon and text",
       [](Button& button) {
         button.setLayout(rt::make<HorizontalLayout>());
         button.setVerticalAlign(Align::Middle);
         button.setUpIcon(icon("down"));
         button.setLabel("More");
       }},
      {"Icon", [](Button& button) { button.setUpIcon(icon("down")); }},
      {"Cut to 86 dp",
       [](Button& button) {
         button.setLabel("A very long table name");
         button.setPaddingLeftDp(14);
         button.setPaddingRightDp(14);
         button.setTrimLabelByWidth(DisplayObject::toPixels(86));
       }},
  };
  for (int column = 0; column < 4; ++column) page->add({caption(100 + column * 94, 14, states[column].name)});
  int top = 38;
  for (const auto& kind : kinds) {
    page->add({caption(12, top + 10, kind.name)});
    for (int column = 0; column < 4; ++column) {
      rt::Ref<Button> button = Group::ui<Button>({.left = 100 + column * 94, .top = top});
      kind.make(*button);
      states[column].set(*button);
      page->addChild(button);
    }
    top += 52;
  }
}
