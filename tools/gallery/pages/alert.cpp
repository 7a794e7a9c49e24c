#include "runtime/stage/Alert.h"

#include "runtime/stage/Stage.h"
#include "tools/gallery/Pages.h"

void gallery::alert(Gallery& gallery) {
  rt::Alert::show(*gallery.window().stage(),
                  {"Not enough free space", "The game needs 40 MB more on this device. Free some space and try again.",
                   "Try again"},
                  {});
}
