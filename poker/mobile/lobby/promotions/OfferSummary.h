#pragma once

#include "poker/core/promotion/StockUnitOffer.h"
#include "poker/data/requirement/RequirementTracker.h"
#include "poker/mobile/controls/counters/TimerCounterView.h"
#include "ui/controls/BaseProgressBar.h"

namespace poker {

// What the lobby tells of a personal offer beside its picture: the time left and, of something to buy, what it is
// called, of a task, how far the player is. The offer's content may leave parts out.
class OfferSummary : public ui::Group {
  RT_CLASS(OfferSummary, Group)
 public:
  enum class Place : uint8_t { Row, Header };
  OfferSummary(StockUnitOffer& unit, Place place);

  // A golden ribbon over the whole width, with a text in the middle.
  static rt::Ref<ui::Group> makeRibbon(const std::string& text);

 private:
  void assemble() override;
  void show();
  void addName(const std::string& name);
  void addTask(const std::string& name);
  void showTime();
  void showProgress();

  const rt::Ref<StockUnitOffer> unit_;
  const Place place_;
  rt::Ref<RequirementTracker> tracker_;  // of a task

  // Null where the content leaves them out.
  rt::Ref<TimerCounterView> timer_;
  rt::Ref<ui::Group> progress_;
  rt::Ref<ui::HorizontalProgressBar> bar_;
  rt::Ref<ui::Label> count_;
};

rt::Ref<ui::Group> makeOfferWidget(StockUnitOffer& unit);  // of a row in the lobby's list

// The offer in the lobby's header. A tap opens it.
class LobbyHeaderStock : public ui::Group {
  RT_CLASS(LobbyHeaderStock, Group)
 public:
  void setStockUnit(const rt::Ref<StockUnitOffer>& unit);  // null shows nothing
  void touchEnd(bool inside) override;

 private:
  void assemble() override;

  rt::Ref<StockUnitOffer> unit_;
};

}  // namespace poker
