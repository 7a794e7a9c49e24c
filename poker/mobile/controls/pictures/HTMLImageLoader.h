#pragma once

#include "poker/mobile/controls/pictures/ImageLoader.h"
#include "ui/core/IResetable.h"
#include "ui/text/BaseTextRenderer.h"
#include "ui/text/ITextElement.h"

namespace poker {

// The picture of an "img" element in a text: a texture of the application, or a picture of the static host whose path
// `src` names. The text is laid out again when it comes; one that doesn't come takes no room.
class HTMLImageLoader : public ImageLoader, public ui::ITextElement, public ui::IResetable {
  RT_CLASS(HTMLImageLoader, ImageLoader)
 public:
  ui::DisplayObject& node() override { return *this; }
  ui::DisplayObject& displayed() override { return *image(); }
  int32_t textWidth() const override { return texture() ? texture()->width : 0; }
  int32_t textHeight() const override { return texture() ? texture()->height : 0; }
  void setTextColor(const ui::Color& color) override { setAlpha(color.a); }  // pictures keep their colours
  const rt::Ref<rt::XmlNode>& xmlNode() const override { return xmlNode_; }
  void setXmlNode(const rt::Ref<rt::XmlNode>& xmlNode) override;
  void reset() override;

 protected:
  void assemble() override;
  // It is drawn by its text and never on the stage itself, so it doesn't wait to be seen.
  void loadAgain() override { load(); }

 private:
  void onLoadingChanged();

  rt::Ref<rt::XmlNode> xmlNode_;
  bool isAwaited_ = false;  // the text knows that it loads
};

// Turns the chats' codes for currencies into small signs, in every text that is shown.
class TextPatternParser : public ui::IPatternParser {
 public:
  std::string parse(const std::string& text) override;
};

}  // namespace poker
