#pragma once

#include "poker/data/room/WeekRoomData.h"
#include "ui/text/Label.h"

namespace poker {

// How long the weekly tournament goes on.
class TournamentTimeLabel : public ui::Label {
  RT_CLASS(TournamentTimeLabel, Label)
 public:
  void setWkRoom(const rt::Ref<WeekRoomData>& room);

  static std::string timeLeft(int64_t seconds);

 protected:
  void assemble() override;
  void onAddToStage() override;
  void onRemoveFromStage() override;

 private:
  void showTime();

  rt::Ref<WeekRoomData> room_;
  rt::Alarm clock_;
};

}  // namespace poker
