#include "poker/mobile/shell/loading/resources/LoadAssetsLoader.h"

#include "poker/mobile/shell/loading/LoaderAssets.h"
#include "poker/mobile/shell/loading/resources/PackageFile.h"

namespace poker {

void LoadAssetsLoader::assemble() {
  MultiLoader::assemble();
  for (const std::string& picture : LoaderAssets::bitmaps()) addFile(picture, picture);
  for (const std::string& provider : providers_) {
    for (const std::string& picture :
         {LoaderAssets::getProviderName(provider), LoaderAssets::getProviderSelectedName(provider)}) {
      addFile(picture, LoaderAssets::providers_path + picture);
    }
  }
  addFile(LoaderAssets::name_font_xml, LoaderAssets::name_font_xml);
}

void LoadAssetsLoader::addFile(const std::string& entry, const std::string& path) {
  const auto loader = packageFile("loader/" + densityFolder(density_) + path);
  loader->setSeverity(SEVERITY_CRITICAL);
  loader->retryDelay = RETRY_DELAY;
  add(entry, loader);
}

}  // namespace poker
