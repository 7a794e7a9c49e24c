#pragma once

#include "core/utils/Bag.h"
#include "poker/data/minigame/ScratchersTicketData.h"
#include "poker/mobile/controls/pictures/ScratchersCellFlash.h"
#include "ui/controls/Button.h"
#include "ui/scene/Scale9Image.h"

namespace poker {

// What a card has brought, and one button for what comes next: another card, a purchase or the bank. It says before
// what the tap will do.
class ScratchersResult : public ui::Group {
  RT_CLASS(ScratchersResult, Group)
 public:
  const rt::Ref<ScratchersTicketData>& ticketData() const { return ticketData_; }
  void setTicketData(const rt::Ref<ScratchersTicketData>& ticket);
  bool contextColor() const { return contextColor_; }
  void setContextColor(bool context);
  // A light that asks for a tap, every other second.
  bool flash() const { return flash_; }
  void setFlash(bool on);
  void fadeIn();

  void preRender(int time) override;
  using Resting = ScratchersResult;
  void dispose() override;

 private:
  static constexpr double FLASH_INTERVAL = 2000;

  void assemble() override;
  void onAddToStage() override;
  void onRemoveFromStage() override;
  void follow();  // the card, while it is seen
  void showResult();
  std::string titleOf(const std::string& price, const std::string& missing) const;
  double missingMoney() const;
  void flashNow();
  void onButton();

  rt::Ref<ui::Scale9Image> bg_;
  rt::Ref<ui::Image> heap_;   // won
  rt::Ref<ui::Image> cards_;  // lost: there are others
  rt::Ref<ui::Label> title_;
  rt::Ref<ui::Button> button_;
  rt::Ref<ScratchersCellFlash> flashGroup_;
  rt::Ref<ui::Tween> fadeIn_;
  rt::Ref<ScratchersTicketData> ticketData_;
  core::Bag card_;
  rt::Alarm flashTimer_;
  bool contextColor_ = false;
  bool flash_ = false;
};

}  // namespace poker
