#pragma once

#include "core/utils/Bag.h"
#include "poker/mobile/controls/popups/InfoPopup.h"
#include "poker/mobile/controls/popups/MobilePopup.h"
#include "poker/mobile/show/Tables.h"
#include "poker/mobile/tables/CroupierSlider.h"
#include "poker/mobile/tables/TableUpdates.h"
#include "ui/controls/List.h"
#include "ui/controls/ListEvent.h"

namespace poker {

class Crupie;

// Where a bid would put the player among the croupiers of his room, and what that place brings him.
class CroupierPopup : public MobilePopup {
  RT_CLASS(CroupierPopup, MobilePopup)
 public:
  void init(const ShowCroupier& record);
  void close() override;
  bool haveRespects() const;

 protected:
  void assemble() override;
  void onAddToStage() override;
  void onRemoveFromStage() override;

 private:
  static Crupie& croupiers();
  static std::vector<double> shares();  // of the tips, by place

  void showBounds();
  void showButtons();
  void showListSoon();
  void showList();
  void onSlider();
  void onRow(ui::ListEvent& event);
  void more() { slider_->setValue(slider_->value() + 1); }
  void less() { slider_->setValue(slider_->value() - 1); }

  void bid();
  void toBank();
  void showInfo();

  rt::Ref<ui::List> rows_;
  rt::Ref<CroupierSlider> slider_;
  rt::Ref<ui::Button> submitButton_, bankButton_, infoButton_;
  rt::Alarm rebuild_;
  TableUpdates updates_;
  double shownValue_ = 0;
  core::Bag bag_;
};

// What each of the first places brings.
class CroupierInfo : public InfoPopup {
  RT_CLASS(CroupierInfo, InfoPopup)
 public:
  explicit CroupierInfo(std::vector<double> shares) : shares_(std::move(shares)) {}

 protected:
  void assemble() override;

 private:
  const std::vector<double> shares_;
};

}  // namespace poker
