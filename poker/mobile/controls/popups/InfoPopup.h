#pragma once

#include "ui/controls/Popup.h"
#include "ui/scene/VGroup.h"

namespace poker {

// A bubble beside the control that asked for it. Any touch closes it.
class InfoPopup : public ui::Popup {
  RT_CLASS(InfoPopup, Popup)
 public:
  bool closeOnTouch() const override { return true; }

 protected:
  void assemble() override;
  void addText(const std::string& text, int32_t width = ui::Box::UNSET);  // below the one before

 private:
  rt::Ref<ui::VGroup> lines_;
};

}  // namespace poker
