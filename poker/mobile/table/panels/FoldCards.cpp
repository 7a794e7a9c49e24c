#include "poker/mobile/table/panels/FoldCards.h"

#include "ui/core/dpi.h"

namespace poker {

void FoldCards::describe(rt::Members<FoldCards>& members) {
  members.property<&FoldCards::cardsContainerPosition, &FoldCards::setCardsContainerPosition>("cardsContainerPosition");
}

void FoldCards::assemble() {
  Group::assemble();
  add({ui(cards_, {.left = 0, .top = 0})});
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
      images_.back()->setVerticalCenter(0);
    }
    const double place = static_cast<double>(i) - static_cast<double>(cards.size()) / 2;
    images_[i]->setHorizontalCenterDp(static_cast<int32_t>(place * offset));
    cards_->addChild(images_[i]);
  }
}

void FoldCards::setCardsGlobalPosition(int32_t x, int32_t y) {
  cards_->setLeft(x - xGlobal());
  cards_->setTop(y - yGlobal());
}

void FoldCards::startFly(const ui::Completion& onComplete) {
  fly_->stop();
  fly_->clearCompleteFunctions();
  if (onComplete) fly_->addCompleteFunction(onComplete);
  fly_->setStartValue(cards_->top());
  fly_->setEndValue(images_.empty() ? 0 : -images_.front()->height());
  fly_->start();
}

void FoldCards::preRender(int time) {
  fly_->render(time);
  Group::preRender(time);
}

}  // namespace poker
