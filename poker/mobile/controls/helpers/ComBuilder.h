#pragma once

#include "ui/scene/Image.h"
#include "ui/text/Label.h"

namespace poker {

// Creates tab icons and labels.
struct ComBuilder {
  ComBuilder() = delete;

  static rt::Ref<ui::Image> doTabIcon(const rt::Ref<ui::SubTexture>& texture) { return rt::make<ui::Image>(texture); }
  static rt::Ref<ui::Image> doTabSelectedIcon(const rt::Ref<ui::SubTexture>& texture) { return doTabIcon(texture); }

  static rt::Ref<ui::Label> doLabel(std::string_view text, const rt::Ref<ui::ZeltoTextFormat>& format) {
    auto label = doLabelFormat(format);
    label->setText(text);
    return label;
  }
  static rt::Ref<ui::Label> doLabelFormat(const rt::Ref<ui::ZeltoTextFormat>& format) {
    auto label = rt::make<ui::Label>();
    label->setTextFormat(format);
    return label;
  }
};

}  // namespace poker
