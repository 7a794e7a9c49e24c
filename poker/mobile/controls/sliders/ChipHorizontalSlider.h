#pragma once

#include "poker/mobile/controls/sliders/ChipHorizontalThumb.h"
#include "ui/controls/SliderBase.h"

namespace poker {

// Chooses one of a few amounts.
class ChipHorizontalSlider : public ui::HorizontalSlider {
  RT_CLASS(ChipHorizontalSlider, HorizontalSlider)
 public:
  // Begins in the middle. "change" comes while the thumb still has the former list.
  const std::vector<double>& values() const { return chipThumb()->values(); }
  void setValues(const std::vector<double>& values);
  double snappedValue() const { return chipThumb()->snappedValue(); }  // the amount chosen

  ChipHorizontalThumb* chipThumb() const { return static_cast<ChipHorizontalThumb*>(thumb()); }
  void setCalloutFont(const Font& font) { chipThumb()->setFont(font); }
  void setCalloutMinWidthDp(int32_t dp) { chipThumb()->callout()->setCalloutMinWidthDp(dp); }

 protected:
  rt::Ref<ui::SliderThumb> getThumb() override;
};

// The same over the blinds of tables. It counts how often the player changes them.
class SelectTableSlider : public ChipHorizontalSlider {
  RT_CLASS(SelectTableSlider, ChipHorizontalSlider)
 public:
  static constexpr const char* BLIND_ACTIVITY = "blind_change";

  void setTextFormat(SelectTableThumb::TextFormat format);
  // Goes to the nearest blind, of two the higher one.
  void setCurrentSmallBlind(double blind);
  int64_t getCurrentSnappedValue() const { return static_cast<int64_t>(snappedValue()); }
  void setCalloutOffset(int32_t dp) { chipThumb()->setCalloutBottomDp(dp); }

  void touchEnd(bool inside) override;

 protected:
  rt::Ref<ui::SliderThumb> getThumb() override;
  void onThumbChange() override;
};

}  // namespace poker
