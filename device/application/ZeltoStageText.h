#pragma once

#include "device/ane/ANE.h"
#include "device/application/NativeKeyboardEvent.h"
#include "runtime/stage/Stage.h"
#include "runtime/stage/TextField.h"

namespace device {

// A text field of the runtime together with the platform's own view behind it, which knows paddings and the soft
// keyboard. The caller sets the field's text and look and listens to it himself; the keyboard's Done key comes as a
// `NativeKeyboardEvent`.
class ZeltoStageText : public ANE {
  RT_CLASS(ZeltoStageText, ANE)
 public:
  static constexpr const char* DONE_EVENT = "edittext.done";

  // The field stands on the stage then. Throws where there is no native keyboard.
  explicit ZeltoStageText(rt::Stage& stage) : stage_(&stage) {}

  static bool aneKeyboardSupported();

  const rt::Ref<rt::TextField>& stageText() const { return stageText_; }

  bool hideOnDone() const { return hideOnDone_; }  // whether the Done key hides the keyboard
  void setHideOnDone(bool value);
  void setPaddings(int left, int top, int right, int bottom);  // screen pixels
  void setFont(const std::string& name);                       // Android only
  void hideKeyboard() { call("hideKeyboard"); }

 private:
  void assemble() override;
  void onDone();

  rt::Stage* stage_;  // until the object is assembled
  rt::Ref<rt::TextField> stageText_;
  bool hideOnDone_ = true;
};

}  // namespace device
