#include "poker/mobile/shell/loading/resources/PackageFile.h"

#include "runtime/Number.h"

namespace poker {

std::string densityFolder(double density) { return rt::numberText(density) + "x/"; }

rt::Ref<core::UniLoader> packageFile(const std::string& path, const char* format) {
  auto loader = rt::make<core::UniLoader>();
  loader->appFileOnly = true;
  loader->useFileStream = true;
  loader->setRequest(path, {}, rt::map({{"dataFormat", format}}));
  return loader;
}

}  // namespace poker
