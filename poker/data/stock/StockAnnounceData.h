#pragma once

#include "core/l10n/PDate.h"
#include "core/utils/time/TickTimer.h"
#include "poker/data/config/GradedData.h"
#include "poker/data/stock/StockAnnounceStageData.h"

namespace poker {

// When a promotion speaks up by itself: rarely at first, more often near its end. Each stage begins so many seconds
// after the promotion, speaks at once and then at its own interval. A `StockUnitEvent::ANNOUNCE` brings the stage.
class StockAnnounceData : public UniverseAssetDataContainer, public IContentDataProvider {
  RT_CLASS(StockAnnounceData, UniverseAssetDataContainer)
 public:
  StockAnnounceData(rt::Ref<StockContentData> content, const core::PDate& start)
      : content_(std::move(content)), start_(start.epoch()) {}

  StockContentData* content() const override { return content_.get(); }
  void activate();
  void deactivate();

 protected:
  void deserialize(const In& in) override;

 private:
  static core::TickTimer& tick();  // of all promotions
  int64_t elapsed() const;
  StockAnnounceStageData* stage() const;  // that runs now, or null
  void check();
  void announce();

  const rt::Ref<StockContentData> content_;
  const int64_t start_;  // epoch seconds
  rt::Ref<GradedData> stages_;
};

}  // namespace poker
