#include "core/loader/FontProxy.h"

#include "core/utils/Console.h"
#include "runtime/files/File.h"
#include "runtime/stage/Fonts.h"

namespace core {

bool FontProxy::addFont(const std::string& name, std::string_view file) {
  rt::File kept = rt::File::temporary().resolve("fonts/" + name);
  if (!kept.write(file, rt::File::Sync::No) && rt::Fonts::add(name, kept.path())) {
    log("FontProxy.registerFont(" + name + ")");
    return true;
  }
  Console::catchError("FontProxy.addFonts error occured.  $fontLinkage=" + name);
  return false;
}

}  // namespace core
