#pragma once

#include "ui/scene/Group.h"

namespace poker {

class GameTableView;

// The layer in which tips fly to the croupier, and he says thanks.
class TipsExchangeContainer : public ui::Group {
  RT_CLASS(TipsExchangeContainer, Group)
 public:
  explicit TipsExchangeContainer(GameTableView& /*view*/) {}
  void init() {}
  void dispose() override {}
};

}  // namespace poker
