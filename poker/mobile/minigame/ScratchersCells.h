#pragma once

#include <array>

#include "core/utils/Bag.h"
#include "poker/mobile/minigame/ScratchersCell.h"
#include "poker/mobile/minigame/ScratchersCellDecor.h"
#include "ui/core/TouchManager.h"

namespace poker {

// The card: three rows of three cells, with suits between them. It hands every touch that begins on its popup to all
// cells, since a stroke may cross many, and makes the sound of scratching, which is as loud as the finger is quick.
class ScratchersCells : public ui::Group {
  RT_CLASS(ScratchersCells, Group)
 public:
  static constexpr int32_t COLUMNS = 3;
  static constexpr int32_t ROWS = 3;

  const rt::Ref<ScratchersTicketData>& ticketData() const { return ticketData_; }
  void setTicketData(const rt::Ref<ScratchersTicketData>& ticket);
  void setParticles(const rt::Ref<ui::ParticlesRenderer>& particles);

  // A light runs over a closed cell now and then.
  bool flash() const { return flash_; }
  void setFlash(bool on);
  void setEnable(bool enabled);                        // whether cells take fingers
  bool isScratching() const { return isScratching_; }  // a finger is on the card
  int32_t touchedCellsCount = 0;                       // of the present stroke

  void preRender(int time) override;
  using Resting = ScratchersCells;
  void dispose() override;

 private:
  static constexpr double FLASH_INTERVAL = 5000;

  void assemble() override;
  void onAddToStage() override;
  void onRemoveFromStage() override;
  void follow();  // the card, while it is seen
  void showTicket();
  void showAmount();
  void dealTracks();
  void onReset();
  void flashCell();

  void onTouchStart(ui::TouchManagerEvent& event);
  void onTouchMove(ui::TouchManagerEvent& event);
  void onTouchEnd(ui::TouchManagerEvent& event);
  bool isTaken() const;  // the popup takes touches now
  ScratchersCell* cellAt(const rt::Point& at);
  void soundEraser(int time);
  void stopEraser();

  rt::Ref<ScratchersTicketData> ticketData_;
  core::Bag card_;
  core::Bag seen_;  // while it is on the stage
  std::array<rt::Ref<ScratchersCell>, 9> cells_;
  std::array<rt::Ref<ScratchersCellDecor>, 6> decor_;
  rt::Alarm flashTimer_;
  rt::Point current_;  // the finger
  const ScratchersCell* under_ = nullptr;
  rt::Point smooth_;  // what trails it
  int previousTime_ = 0;
  bool flash_ = false;
  bool isTouched_ = false;  // by a finger that went down on the popup
  bool isScratching_ = false;
  bool isSounding_ = false;
};

}  // namespace poker
