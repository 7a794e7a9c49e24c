#include "poker/mobile/table/panels/FoldCards.h"

#include "ui/core/dpi.h"

namespace poker {

void FoldCards::describe(rt::Members<FoldCards>& members) {
  members.property<&FoldCards::cardsContainerPosition, &FoldCards::setCardsContainerPosition>("cardsContainerPosition");
}

void FoldCards::assemble() {
  SimpleContainer::assemble();
  add({ui(cards_)});
  fly_ = rt::make<ui::Tween>(this, "cardsContainerPosition", 0, 0, FLY_DURATION);
  setVisible(false);
}

void FoldCards::refreshCards(const std::vector<Card>& cards) {
  cards_->removeAllChildren();
  const double offset = static_cast<int32_t>(CARD_OFFSET * ui::dpi);
  for (size_t i = 0; i < cards.size(); ++i) {
    if (i < images_.size()) {
      images_[i]->setCardFace(CardSize::Small, cards[i]);
    } else {
      images_.push_back(rt::make<OpenCardImage>(CardSize::Small, cards[i], nullptr, true));
    }
    const double place = static_cast<double>(i) - static_cast<double>(cards.size()) / 2;
    images_[i]->setHorizontalCenterDp(static_cast<int32_t>(place * offset));
    cards_->addChild(images_[i]);
  }
}

void FoldCards::setCardsGlobalPosition(int32_t x, int32_t y) {
  if (x_ == x && y_ == y) return;
  x_ = x;
  y_ = y;
  invalidate();
}

void FoldCards::validateDown() {
  SimpleContainer::validateDown();
  const int32_t left = x_ - cards_->width() / 2;
  const int32_t top = y_ - cards_->height() / 2;
  cards_->placeInternal(left - xGlobal(), top - yGlobal(), left, top, cards_->width(), cards_->height(), clipRect());
}

void FoldCards::startFly(const ui::Completion& onComplete) {
  fly_->stop();
  fly_->clearCompleteFunctions();
  if (onComplete) fly_->addCompleteFunction(onComplete);
  fly_->setStartValue(y_);
  fly_->setEndValue(-cards_->height());
  fly_->start();
}

void FoldCards::preRender(int time) {
  fly_->render(time);
  SimpleContainer::preRender(time);
}

}  // namespace poker
