#pragma once

#include "runtime/Geometry.h"
#include "ui/scene/Group.h"
#include "ui/scene/Tweens.h"

namespace poker {

class GameTableView;
class SitPlace;

// The layer in which respects fly from seat to seat, and to the croupier. It covers the felt view.
class RespectExchangeContainer : public ui::Group {
  RT_CLASS(RespectExchangeContainer, Group)
 public:
  static constexpr int32_t FLY_DURATION = 500;  // milliseconds
  static constexpr int32_t FADE_DURATION = 100;
  static constexpr int32_t DELAY = 100;        // from one to the next
  static constexpr int32_t MAX_FLIGHTS = 100;  // of one present, however many it has

  explicit RespectExchangeContainer(GameTableView& view) : view_(view) {}

  void send(const SitPlace& from, const SitPlace& to, int32_t count);
  void sendToCroupier();  // one of the own player

  void preRender(int time) override;
  using Resting = RespectExchangeContainer;

 private:
  void onRemoveFromStage() override;
  void fly(const rt::Point& from, const rt::Point& to, double delay);

  GameTableView& view_;
  ui::Tweens flights_;
};

}  // namespace poker
