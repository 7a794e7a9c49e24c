#pragma once

#include "poker/core/promotion/StockUnit.h"
#include "poker/mobile/controls/lists/RuleList.h"
#include "poker/mobile/controls/popups/InfoPopup.h"
#include "poker/mobile/controls/popups/MobilePopup.h"
#include "ui/scene/Image.h"
#include "ui/text/Label.h"

namespace poker {

// The frame of the popups about promotions: golden, with pictures on a band below the title, and plain ground for the
// rest. Their content stands in a box, whose upper left corner is that of the band.
class PromotionPopup : public MobilePopup {
  RT_CLASS(PromotionPopup, MobilePopup)
 protected:
  void assemble() override;

  // What lies on the ground is cut at the edges of the band.
  void setBox(int32_t width, int32_t height, int32_t bandHeight);
  ui::Group* box() const { return box_.get(); }
  ui::Group* band() const { return band_.get(); }

  // A thin line over the whole width; a picture of the servers, which our atlases have, too.
  static ui::Ui<ui::Image> thread(int32_t top, bool isGolden = false);
  // For the one way on, and for all others.
  static ui::Ui<ui::Button> mainButton(rt::Ref<ui::Button>& button, const ui::Box& box);
  static ui::Ui<ui::Button> plainButton(rt::Ref<ui::Button>& button, const ui::Box& box);

  void closeWith(StockUnit& unit);  // when that ends

 private:
  rt::Ref<ui::Group> box_;
  rt::Ref<ui::Group> band_;
  rt::Ref<StockUnit> unit_;
};

// Rules, a bullet for each line of a text.
class RulesPopup : public InfoPopup {
  RT_CLASS(RulesPopup, InfoPopup)
 public:
  // Beside the button that asked for it.
  static void show(const IContentDataProvider& provider, const ui::Node& button, const char* text = "info");

  void init(const IContentDataProvider& provider, const char* text = "info");

 private:
  void assemble() override;

  rt::Ref<RuleList> list_;
};

}  // namespace poker
