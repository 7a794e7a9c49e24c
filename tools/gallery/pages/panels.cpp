#include "tools/gallery/Pages.h"
#include "tools/gallery/Theme.h"
#include "tools/gallery/Windows.h"
#include "ui/controls/Button.h"

namespace {

using namespace ui;

// A picture that never arrives.
class Endless : public rt::EventDispatcher, public IAsync {
 public:
  bool inProgress() const override { return true; }
  rt::EventDispatcher& dispatcher() override { return *this; }
};

rt::Ref<Header> header(std::string_view title) {
  rt::Ref<Header> bar = Group::ui<Header>({.height = 44, .padding = 5});
  bar->setTitleTextFormat(rt::make<ZeltoTextFormat>("helveticaNeue_15_bold", gallery::GOLD));
  bar->setTitle(title);
  return bar;
}

}  // namespace

// A header with items next to its title, and panels without a footer, with one, and while loading.
void gallery::panels(Gallery& gallery) {
  rt::Ref<Group> page = openControlsPage(gallery);
  static const rt::Ref<Endless> picture = rt::make<Endless>();

  auto full = header("Tournament");
  full->addLeftItem(Group::ui<Button>({.width = 60}).text("Back"));
  full->addCenterItem(text({}, "  starts at nine", MUTED));
  full->addRightItem(Group::ui<Button>({.width = 90}).look("gold").text("Register"));
  full->place({.left = 12, .top = 32, .width = 456});
  full->setBackgroundSkin(skin("groove"));
  page->add({caption(12, 12, "A header"), full});

  const struct {
    const char* what;
    bool hasFooter;
    bool loads;
  } kinds[] = {{"Content", false, false}, {"With a footer", true, false}, {"Loading", true, true}};
  int left = 12;
  for (const auto& kind : kinds) {
    rt::Ref<Panel> panel = Group::ui<Panel>({.left = left, .top = 112, .width = 144, .height = 190});
    panel->setBackgroundSkin(skin("panel"));
    panel->header = header("Gifts");
    if (kind.hasFooter) {
      panel->footer = Group::ui<Group>({.height = 46})
                          .add({
                              Group::ui<Button>({.centerX = 0, .width = 110}).text("Send"),
                          });
    }
    panel->add({text({.centerX = 0, .centerY = 0}, "A drink for the table")});
    page->add({caption(left, 92, kind.what), panel});
    if (kind.loads) panel->waitForImage(*picture);
    left += 156;
  }
}
