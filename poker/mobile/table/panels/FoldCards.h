#pragma once

#include <vector>

#include "poker/mobile/table/scene/OpenCardImage.h"
#include "ui/controls/SimpleContainer.h"

namespace poker {

// The player's cards under his finger, while he folds by a gesture.
class FoldCards : public ui::SimpleContainer {
  RT_CLASS(FoldCards, SimpleContainer)
 public:
  static void describe(rt::Members<FoldCards>& members);

  void refreshCards(const std::vector<Card>& cards);
  void setCardsGlobalPosition(int32_t x, int32_t y);        // their middle, on the stage
  void startFly(const ui::Completion& onComplete = {});     // out over the upper edge
  int32_t cardsContainerPosition() const { return y_; }
  void setCardsContainerPosition(int32_t y) { setCardsGlobalPosition(x_, y); }

  void preRender(int time) override;
  using Resting = FoldCards;
  void validateDown() override;

 private:
  static constexpr int32_t FLY_DURATION = 300;
  static constexpr int32_t CARD_OFFSET = 5;  // dp from card to card, for each pixel of a dp
  void assemble() override;

  rt::Ref<ui::Group> cards_;
  std::vector<rt::Ref<OpenCardImage>> images_;
  rt::Ref<ui::Tween> fly_;
  int32_t x_ = 0;
  int32_t y_ = 0;
};

}  // namespace poker
