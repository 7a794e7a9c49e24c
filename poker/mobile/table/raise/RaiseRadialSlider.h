#pragma once

#include <vector>

#include "poker/mobile/table/raise/RadialSlider.h"
#include "poker/mobile/table/raise/RaiseRadialPreset.h"
#include "ui/scene/Tween.h"

namespace poker {

// Chooses how much to raise. Steps are fine near the least amount and coarse near the most, and every amount between
// is a round multiple of the small blind. Round buttons on the arc give the usual amounts exactly as they are.
//
// Set it up in this order: minimum, maximum, `minBlind`, `step`, `thumbStep`, value, presets.
class RaiseRadialSlider : public RadialSlider {
  RT_CLASS(RaiseRadialSlider, RadialSlider)
 public:
  static void describe(rt::Members<RaiseRadialSlider>& members);

  // The arc that the table shows, from the moves up to the menu button. It is so flat that it finds room beside the
  // board and the neighbours' bets, and that the presets lie above the thumb, not behind the amount at its left.
  static constexpr double ARC_FROM = 261.7;
  static constexpr double ARC_TO = 278.3;
  static constexpr int32_t ARC_RADIUS = 640;  // dp

  void setMinimum(double minimum) override;
  void setMaximum(double maximum) override;
  void setValue(double value) override;  // goes to the next round amount
  double minBlind = 0;                   // what amounts are rounded to; 0 for any whole number

  // The amount before it was rounded, where the thumb stands.
  double internalValue() const { return internalValue_; }
  void setInternalValue(double value);
  void moveThumbTo(double amount);  // without rounding. While the thumb still glides, nothing happens
  double chosen() const;            // where it glides to, or stands

  // Without the least raise, which the arc begins with.
  const std::vector<RaisePresetData>& presets() const { return presets_; }
  void setPresets(std::vector<RaisePresetData> presets);

  // For whoever passes on the touches that lie in the circle as well. One that begins beside thumb and presets moves
  // the amount by one step.
  void touchBegan() override;
  void touchEnd(bool inside) override;
  void preRender(int time) override;

 protected:
  void assemble() override;
  void update() override;
  void updateValue(double angle) override;
  double calculateAngle() const override;
  void onThumbChange() override;

 private:
  double amountAt(double part) const;
  double rounded(double amount) const;
  double calculateAngleByValue(double value) const;
  void updatePresets();
  double angleOf(const RaiseRadialPreset& button) const;
  bool isFree(RaiseRadialPreset& button);
  void letGo(RaiseRadialPreset& button);
  RaiseRadialPreset* presetUnderFinger() const;
  void onPresetClick(rt::Event& event);
  void onThumbEnd();

  std::vector<RaisePresetData> presets_;
  std::vector<rt::Ref<RaiseRadialPreset>> buttons_;  // a pool, used in order
  rt::Ref<ui::Group> presetContainer_;
  rt::Ref<ui::Tween> glide_;
  double internalValue_ = 0;
  bool stepsAtEnd_ = false;
};

}  // namespace poker
