#pragma once

#include "ui/controls/SliderProgressBar.h"
#include "ui/controls/SliderThumb.h"

namespace ui {

// Chooses a number of a range by dragging a thumb, or step by step by tapping beside it. Values are whole numbers and
// multiples of `thumbStep`; besides, both ends of the range can be reached. It says `Event::CHANGE` at every change of
// the value or of the range.
//
// Subclasses lay the range along an axis and may bring a track, a thumb and a place for the thumb of their own.
class SliderBase : public Group {
  RT_CLASS(SliderBase, Group)
 public:
  double minimum() const { return minimum_; }
  virtual void setMinimum(double minimum);  // leaves the value alone
  double maximum() const { return maximum_; }
  virtual void setMaximum(double maximum);
  double value() const { return value_; }
  virtual void setValue(double value);
  // Of the range: 0 to 1.
  double percent() const { return maximum_ == minimum_ ? 0 : (value_ - minimum_) / (maximum_ - minimum_); }

  double step = 1;       // of a tap beside the thumb
  double thumbStep = 1;  // 0 for any whole number

  bool isEnable() const { return isEnable_; }
  void setIsEnable(bool enabled);

  SliderProgressBar* progressBar() const { return progressBar_; }  // null where the subclass has none
  SliderThumb* thumb() const { return thumb_.get(); }              // never null
  void setThumb(const rt::Ref<SliderThumb>& thumb);

  void touchEnd(bool inside) override;
  void validateDown() override;

 protected:
  void assemble() override;
  // Called once, in this order. The slider itself holds the thumb unless the subclass says otherwise; no track is fine.
  virtual rt::Ref<SliderProgressBar> getProgressBar() { return rt::make<SliderProgressBar>(); }
  virtual rt::Ref<Group> getThumbContainer() { return this; }
  virtual rt::Ref<SliderThumb> getThumb() { return rt::make<SliderThumb>(); }

  // Shows the present value.
  virtual void update();
  // The thumb was grabbed or dragged.
  virtual void onThumbChange() {}
  // Takes the value at a place of the way that the thumb can go. Without a way the value stays.
  void setValueAt(int32_t place, int32_t way);

 private:
  rt::Ref<SliderThumb> thumb_;
  SliderProgressBar* progressBar_ = nullptr;  // children
  Group* thumbContainer_ = nullptr;
  double minimum_ = 0;
  double maximum_ = 1;
  double value_ = 0;
  bool isEnable_ = true;
};

}  // namespace ui
