#include "ui/text/HTMLImage.h"

#include "ui/core/AssetManager.h"
#include "ui/core/ZeltoUI.h"

namespace ui {

int32_t HTMLImage::textWidth() const { return texture() ? texture()->width : 0; }
int32_t HTMLImage::textHeight() const { return texture() ? texture()->height : 0; }

void HTMLImage::setTextColor(const Color& color) { setAlpha(color.a); }

void HTMLImage::setXmlNode(const rt::Ref<rt::XmlNode>& xmlNode) {
  xmlNode_ = xmlNode;
  const std::string_view source = xmlNode ? xmlNode->attribute("src") : std::string_view();
  const AssetManager& assets = *ZeltoUI::instance->assetManager();
  if (assets.hasTexture(source)) setTexture(assets.getTexture(source));
}

void HTMLImage::reset() {
  Image::reset();
  xmlNode_ = nullptr;
}

}  // namespace ui
