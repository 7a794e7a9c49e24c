#pragma once

#include "device/application/ZeltoStageText.h"
#include "ui/text/StageInputField.h"

namespace ui {

// The device's own text field, with its paddings, its soft keyboard and the Done key.
class NativeInputField : public StageInputField {
  RT_CLASS(NativeInputField, StageInputField)
 public:
  ~NativeInputField() override {
    if (native_) native_->destroy();
  }

  void place(const Box& box) override;
  void setFormat(const ZeltoTextFormat& format) override;
  void setHideOnDone(bool hides) override { native_->setHideOnDone(hides); }

 private:
  void assemble() override;
  void onKeyDown(rt::KeyEvent&) override {}  // the module hears the Done key
  void onDone() { dispatch(DONE); }

  rt::Ref<device::ZeltoStageText> native_;  // null where the device refused it
};

}  // namespace ui
