#pragma once

#include <optional>
#include <vector>

#include "core/utils/Bag.h"
#include "poker/data/notification/NotificationData.h"
#include "poker/mobile/AbstractController.h"

namespace poker {

class GameSNGResultEvent;

// Shows friends' invitations to their tables, the servers' messages, how the player did in the weekly tournament, and
// the rewards that they pay when he has seen them. `NotificationView` names their popups. They take turns: none opens
// over another popup or while the player is in a hand, and each leaves him a minute before the next one, as do the
// table's lessons. What is urgent waits for the hand alone.
class AnnouncedPopups : public AbstractController {
  RT_CLASS(AnnouncedPopups, AbstractController)
 public:
  using AbstractController::AbstractController;
  void construct() override;
  void destruct() override {
    bag_.empty();
    later_.stop();
  }

 private:
  void take(NotificationData& news);
  void showSoon();
  void showNext();
  void onLesson();
  void onTournamentResult(GameSNGResultEvent& event);

  core::Bag bag_;
  rt::Alarm later_;
  std::optional<int64_t> shownAt_;  // the last one, or a lesson
  std::vector<rt::Ref<NotificationData>> waiting_;
};

}  // namespace poker
