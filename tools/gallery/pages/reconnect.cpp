#include "tools/gallery/Pages.h"
#include "tools/gallery/Theme.h"
#include "tools/gallery/Windows.h"
#include "ui/controls/Button.h"
#include "ui/scene/Scene.h"

// The lock screen's view lies over everything.
void gallery::reconnect(Gallery& gallery) {
  using namespace ui;
  openControlsPage(gallery)->add({caption(12, 12, "What lies behind")});
  Scene& scene = *gallery.root().scene();
  auto dialog = rt::make<Dialog>("Daily bonus");
  dialog->add({text({}, "Come back tomorrow for more"), Group::ui<Button>({.width = 120}).look("gold").text("Thanks")});
  scene.popups()->showPopup(dialog);
  scene.notifyNavigator()->showNotify(rt::make<Toast>("Anna sits down at your table"));
  scene.lockScreen()->showReconnect();
}
