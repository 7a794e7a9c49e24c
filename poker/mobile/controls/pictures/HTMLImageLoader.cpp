#include "poker/mobile/controls/pictures/HTMLImageLoader.h"

#include "poker/data/config/Path.h"
#include "poker/mobile/theme/Str.h"
#include "ui/core/AssetManager.h"
#include "ui/core/ZeltoUI.h"

namespace poker {

void HTMLImageLoader::assemble() {
  ImageLoader::assemble();
  hideLoading();
  listen(LOADING_CHANGED, this, &HTMLImageLoader::onLoadingChanged);
}

void HTMLImageLoader::setXmlNode(const rt::Ref<rt::XmlNode>& xmlNode) {
  if (xmlNode_ == xmlNode) return;
  xmlNode_ = xmlNode;
  const std::string src(xmlNode ? xmlNode->attribute("src") : "");
  if (src.empty()) return;
  ui::AssetManager& assets = *ui::ZeltoUI::instance->assetManager();
  if (assets.hasTexture(src)) return updateTexture(assets.getTexture(src));
  const size_t slash = src.rfind('/');
  const std::string folder = slash == std::string::npos ? "" : src.substr(0, slash);
  setUrl(Path::getContextImageURL(src.substr(slash + 1), folder));
}

void HTMLImageLoader::onLoadingChanged() {
  if (isAwaited_ == inProgress()) return;
  isAwaited_ = inProgress();
  using Event = ui::TextImageLoadingEvent;
  dispatch<Event>(isAwaited_ ? Event::STARTED : Event::FINISHED, url());
}

void HTMLImageLoader::reset() {
  xmlNode_ = nullptr;
  updateTexture(nullptr);
}

std::string TextPatternParser::parse(const std::string& text) {
  if (text.find(':') == std::string::npos) return text;
  constexpr std::pair<std::string_view, const TextIcon*> CODES[] = {{":chip:", &Str::icon_chips},
                                                                    {":gold:", &Str::icon_coins},
                                                                    {":resp:", &Str::icon_respect},
                                                                    {":wchip:", &Str::icon_chipBlue},
                                                                    {":bchip:", &Str::icon_chipBlack}};
  std::string result = text;
  for (const auto& [code, icon] : CODES) {
    const std::string markup = result.find(code) == std::string::npos ? "" : icon->markup();
    for (size_t at = 0; (at = result.find(code, at)) != std::string::npos; at += markup.size()) {
      result.replace(at, code.size(), markup);
    }
  }
  return result;
}

}  // namespace poker
