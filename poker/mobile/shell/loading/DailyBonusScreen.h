#pragma once

#include "poker/mobile/shell/loading/DailyBonusEvent.h"
#include "runtime/stage/Container.h"

namespace poker {

class LoaderAssets;

// The seven days of the daily bonus, with the present one in the light, and what it brings. A tap anywhere goes on; the
// client object hears it.
class DailyBonusScreen : public rt::Container {
  RT_CLASS(DailyBonusScreen, rt::Container)
 public:
  DailyBonusScreen(int width, int height, DailyBonusScreenData data, rt::Ref<LoaderAssets> assets);
  ~DailyBonusScreen() override;

 private:
  void assemble() override;
  void addDays();
  void addDay(int day, int center);
  void addLabel(int day, int center, int top, uint32_t color);
  void addTotal();
  void addTitle();

  int screenWidth_;
  int screenHeight_;
  int chipsTop_;  // of the total
  DailyBonusScreenData data_;
  rt::Ref<LoaderAssets> assets_;
};

}  // namespace poker
